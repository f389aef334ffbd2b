#include "engine/field_reader.h"
#include "engine/grid.h"
#include "engine/scroll_view.h"
#include "engine/world.h"
#include <doctest/doctest.h>

namespace InterfaceTest {

std::string notes;
std::string Noted() { return std::exchange(notes, {}); }
void Note(const std::string& note) { notes += (notes.empty() ? "" : ", ") + note; }

// Notes the pointer events that it takes.
class Handler : public Component, public PointerHandler {
public:
	std::vector<PointerEvent> kinds;
	std::function<void(PointerData&)> answer;

	bool Takes(PointerEvent event) const override { return std::ranges::count(kinds, event); }
	void OnPointer(PointerData& data) override {
		static const char* const names[] = {"down", "up", "click", "begin", "drag", "end"};
		Note(Object().name + " " + names[int(data.event)]);
		if (answer) answer(data);
	}
};

// A screen of 1280 x 720 with a canvas of the same units.
struct Interface {
	World world;
	SceneObject* canvas = nullptr;

	Interface() {
		SetScreenSize({1280, 720});
		CreateObject("camera").Add<Camera>();
		canvas = &CreateObject("canvas");
		canvas->Add<Canvas>();
		world.Step();
		Noted();
	}
	~Interface() { SetScreenSize({1280, 720}); }

	RectTransform& Add(const char* name, Vector2 position, Vector2 size, SceneObject* parent = nullptr) {
		auto& object = CreateObject(name, parent ? parent : canvas);
		auto& rect = object.Add<RectTransform>();
		rect.SetSizeDelta(size);
		rect.SetAnchoredPosition(position);
		object.Add<Image>();
		return rect;
	}
	Handler& AddHandler(RectTransform& rect, std::vector<PointerEvent> kinds) {
		auto& handler = rect.Object().Add<Handler>();
		handler.kinds = std::move(kinds);
		return handler;
	}

	// From the middle of the screen, a step for each place.
	void Touch(std::vector<Vector2> way) {
		const Vector2 middle{640, 360};
		world.touches.Press(middle + way[0]);
		world.Step();
		for (Vector2 place : way) world.touches.Move(middle + place), world.Step();
		world.touches.Release(middle + way.back());
		world.Step();
	}
};

void CheckRect(const RectTransform& rect, Rect expected) {
	Rect local = rect.LocalRect();
	Vector2 at = rect.Object().LocalPosition().XY();
	CHECK(at.x + local.x == doctest::Approx(expected.x));
	CHECK(at.y + local.y == doctest::Approx(expected.y));
	CHECK(local.width == doctest::Approx(expected.width));
	CHECK(local.height == doctest::Approx(expected.height));
}

} // namespace InterfaceTest
using namespace InterfaceTest;

TEST_CASE("rectangles keep to their anchors when the parent's changes") {
	Interface interface;
	auto& panel = interface.Add("panel", {0, 0}, {200, 100});
	auto& inner = interface.Add("inner", {0, 0}, {10, 10}, &panel.Object());

	struct {
		const char* name;
		Vector2 min, max, pivot, position, size;
		Rect before, after; // in a panel of 200 x 100, then of 400 x 300, around the panel's middle
	} cases[] = {
		{"middle", {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {5, 0}, {20, 10}, {-5, -5, 20, 10}, {-5, -5, 20, 10}},
		{"upper right corner", {1, 1}, {1, 1}, {1, 1}, {-5, -5}, {20, 10}, {75, 35, 20, 10}, {175, 135, 20, 10}},
		{"fills", {0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -10}, {-90, -45, 180, 90}, {-190, -145, 380, 290}},
		{"bar below", {0, 0}, {1, 0}, {0, 0}, {0, 5}, {0, 10}, {-100, -45, 200, 10}, {-200, -145, 400, 10}},
	};
	for (auto& c : cases) {
		CAPTURE(c.name);
		panel.SetSizeDelta({200, 100});
		inner.SetAnchors(c.min, c.max);
		inner.SetPivot(c.pivot);
		inner.SetSizeDelta(c.size);
		inner.SetAnchoredPosition(c.position);
		CheckRect(inner, c.before);
		panel.SetSizeDelta({400, 300});
		CheckRect(inner, c.after);
		CHECK(inner.AnchoredPosition() == c.position);
		CHECK(inner.SizeDelta() == c.size);
	}

	// An edge moves alone.
	panel.SetSizeDelta({200, 100});
	inner.SetAnchors({0, 0}, {1, 1});
	inner.SetPivot({0.2f, 0.7f});
	inner.SetOffsetMin({10, 20});
	inner.SetOffsetMax({-30, -40});
	CheckRect(inner, {-90, -30, 160, 40});

	// Moved by its object, it stays so when the panel grows.
	inner.SetAnchors({1, 1}, {1, 1});
	inner.SetSizeDelta({10, 10});
	inner.Object().SetLocalPosition({90, 40, 3});
	CHECK(inner.AnchoredPosition() == Vector2{-10, -10});
	panel.SetSizeDelta({400, 300});
	CHECK(inner.Object().LocalPosition() == Vector3{190, 140, 3});

	// In another parent it stays where it was, and a copy lies like its original.
	auto& other = interface.Add("other", {300, 0}, {50, 50});
	Vector3 world = inner.Object().Position();
	inner.Object().SetParent(&other.Object());
	CHECK(inner.Object().Position().x == doctest::Approx(world.x));
	auto* copy = Clone(other.Object(), interface.canvas).Find("inner");
	REQUIRE(copy);
	CHECK(copy->Position().x == doctest::Approx(world.x));
}

TEST_CASE("the canvas fills the view of any screen") {
	Interface interface;
	auto& corner = interface.Add("corner", {0, 0}, {10, 10});
	corner.SetAnchors({1, 1}, {1, 1});
	for (Vector2 screen : {Vector2{1280, 720}, {1024, 768}, {2400, 1000}}) {
		CAPTURE(screen.x);
		SetScreenSize(screen);
		Camera::Main()->Object().SetPosition({7, 3});
		interface.world.Step();
		Vector2 at = Camera::Main()->WorldToScreen(corner.Object().Position());
		CHECK(at.x == doctest::Approx(screen.x));
		CHECK(at.y == doctest::Approx(screen.y));
		Vector2 size = interface.canvas->Get<RectTransform>()->Size();
		CHECK(std::min(size.x / 1280, size.y / 720) == doctest::Approx(1));
	}
}

TEST_CASE("what keeps clear of a notch ends where that begins, however the screen is turned") {
	Interface interface;
	auto& panel = interface.Add("panel", {0, 0}, {0, 0});
	FieldReader fields(JsonValue::Parse(R"({ "keepsClear": true })"));
	panel.Authored(fields);
	panel.SetAnchors({1, 0}, {1, 1});
	for (Insets insets : {Insets{0, 0, 0.1f, 0}, {0.1f, 0.05f, 0, 0.2f}, {}}) {
		screenInsets = insets;
		interface.world.Step();
		Vector2 low = Camera::Main()->WorldToScreen(panel.WorldCorners()[0]);
		Vector2 high = Camera::Main()->WorldToScreen(panel.WorldCorners()[2]);
		CHECK(high.x == doctest::Approx(1280 * (1 - insets.right)));
		CHECK(high.y == doctest::Approx(720 * (1 - insets.top)));
		CHECK(low.y == doctest::Approx(720 * insets.bottom).epsilon(0.001));
	}
}

TEST_CASE("events go to the nearest element that takes them") {
	Interface interface;
	using enum PointerEvent;
	auto& list = interface.Add("list", {0, 0}, {400, 400});
	auto& item = interface.Add("item", {0, 0}, {100, 100}, &list.Object());
	interface.AddHandler(list, {BeginDrag, Drag, EndDrag});
	auto& handler = interface.AddHandler(item, {Down, Up, Click});

	interface.Touch({{0, 0}});
	CHECK(Noted() == "item down, item up, item click");
	interface.Touch(
		{{0, 0}, {5, 0}, {20, 0}, {20, 0}, {30, 0}}); // a drag is no click, and a still finger drags nothing
	CHECK(Noted() == "item down, list begin, list drag, list drag, item up, list end");
	interface.Touch({{300, 0}});
	CHECK(Noted() == "");
	CHECK(!interface.world.pointer.IsOverInterface());

	SUBCASE("a handler hands the drag over") {
		auto& slot = interface.AddHandler(item, {BeginDrag, Drag, EndDrag});
		slot.answer = [&](PointerData& data) {
			if (data.event == Drag && data.position.x - data.pressPosition.x > 25)
				data.handOver = list.Object().Get<Handler>();
		};
		interface.Touch({{0, 0}, {20, 0}, {30, 0}, {40, 0}});
		CHECK(Noted() == "item down, item begin, item drag, item drag, list begin, list drag, item up, list end");
	}
	SUBCASE("a handler ends the drag") {
		list.Object().Get<Handler>()->answer = [](PointerData& data) { data.endDrag = true; };
		interface.Touch({{0, 0}, {20, 0}, {30, 0}});
		CHECK(Noted() == "item down, list begin, item up");
	}
	SUBCASE("an element that was switched off still learns that the finger left") {
		handler.answer = [&](PointerData&) { item.Object().SetActive(false); };
		interface.Touch({{0, 0}});
		CHECK(Noted() == "item down, item up");
	}
	SUBCASE("an element that goes while it is held") {
		handler.answer = [&](PointerData&) { list.Object().Destroy(); };
		interface.Touch({{0, 0}, {20, 0}});
		CHECK(Noted() == "item down");
	}
	SUBCASE("what is in front hides the rest, unless touches go through") {
		auto& cover = interface.Add("cover", {0, 0}, {50, 50});
		interface.AddHandler(cover, {Click});
		interface.world.Run(0.4f);
		interface.Touch({{0, 0}});
		CHECK(Noted() == "cover click");
		cover.Object().Add<CanvasGroup>().blocksInput = false;
		interface.world.Run(0.4f);
		interface.Touch({{0, 0}});
		CHECK(Noted() == "item down, item up, item click");
		cover.Object().Get<CanvasGroup>()->blocksInput = true;
		item.Object().Add<SortingGroup>().order = 1;
		interface.Touch({{0, 0}});
		CHECK(Noted() == "item down, item up, item click");
		item.Object().SetLocalScale({0, 0, 0}); // of no size
		interface.Touch({{40, 40}});
		CHECK(Noted() == "");
	}
}

TEST_CASE("a button") {
	Interface interface;
	auto& rect = interface.Add("button", {0, 0}, {100, 100});
	auto& button = rect.Object().Add<Button>();
	int clicks = 0;
	button.onClick.push_back([&] { clicks++; });

	interface.Touch({{49, 0}}); // at its edge, which shrinks away from the finger
	CHECK(clicks == 1);
	interface.Touch({{0, 0}, {90, 0}}); // left it
	CHECK(clicks == 1);
	interface.Touch({{0, 0}, {90, 0}, {30, 0}}); // came back
	CHECK(clicks == 2);

	interface.world.touches.Press({640, 360});
	interface.world.Step();
	CHECK(rect.Object().LocalScale().x < 1);
	rect.Object().SetActive(false);
	CHECK(rect.Object().LocalScale() == Vector3{1, 1, 1});
	rect.Object().SetActive(true);
	interface.world.touches.Cancel();
	interface.world.Step();
	clicks = 0;

	interface.canvas->Add<CanvasGroup>().interactable = false;
	interface.Touch({{0, 0}});
	CHECK(clicks == 0);
	CHECK(interface.world.pointer.IsOverInterface()); // nothing behind it gets the touch either

	interface.canvas->Get<CanvasGroup>()->interactable = true;
	button.onClick = {[&] { rect.Object().Destroy(), clicks++; }, [&] { clicks++; }};
	interface.Touch({{0, 0}});
	CHECK(clicks == 2);
	interface.Touch({{9, 0}}); // tapped twice: the second isn't for what was behind it
	CHECK(interface.world.pointer.IsOverInterface());
	interface.Touch({{200, 0}});
	CHECK_FALSE(interface.world.pointer.IsOverInterface());
	interface.world.Run(0.4f);
	interface.Touch({{0, 0}});
	CHECK_FALSE(interface.world.pointer.IsOverInterface());
}

TEST_CASE("whoever taps once too often doesn't press the next button that comes there") {
	Interface interface;
	int clicks[3] = {};
	RectTransform* rects[3];
	for (int i : {0, 1, 2}) {
		rects[i] = &interface.Add("button", {i == 2 ? 60.0f : 0, 0}, {50, 100});
		rects[i]->Object().Add<Button>().onClick.push_back([&clicks, i] { clicks[i]++; });
	}
	rects[0]->Object().SetActive(false);
	interface.Touch({{0, 0}});
	interface.Touch({{0, 0}}); // the same one answers each tap, as does its neighbour
	interface.Touch({{60, 0}});
	interface.Touch({{0, 0}});
	CHECK(clicks[1] == 3);
	CHECK(clicks[2] == 1);

	rects[1]->Object().SetActive(false);
	rects[0]->Object().SetActive(true);
	interface.Touch({{0, 0}});
	interface.Touch({{0, 0}});
	CHECK(clicks[0] == 0);
	interface.world.Run(0.4f);
	interface.Touch({{0, 0}});
	CHECK(clicks[0] == 1);

	rects[0]->Object().Destroy();
	rects[1]->Object().SetActive(true);
	interface.Touch({{0, 0}});
	CHECK(clicks[1] == 3);
	interface.Touch({{60, 0}}); // this one was there all the time
	CHECK(clicks[2] == 2);
}

TEST_CASE("a thumb that rests on a button neither presses it nor keeps other fingers away") {
	Interface interface;
	auto& touches = interface.world.touches;
	int clicks[2] = {};
	for (int i : {0, 1}) {
		auto& rect = interface.Add("button", {i * 200.0f, 0}, {100, 100});
		rect.Object().Add<Button>().onClick.push_back([&clicks, i] { clicks[i]++; });
	}
	auto tapOther = [&] {
		touches.Press({840, 360}, 2);
		interface.world.Run(0.1f);
		touches.Release({840, 360}, 2);
		interface.world.Run(0.1f);
	};
	touches.Press({640, 360}, 1);
	interface.world.Run(1);
	tapOther();
	CHECK(clicks[1] == 0); // as long as it may be a finger that presses
	for (int i = 0; i < 300; i++) touches.Move({640 + float(i % 3), 360}, 1), interface.world.Step();
	tapOther();
	touches.Release({640, 360}, 1);
	interface.world.Run(0.1f);
	CHECK(clicks[0] == 0);
	CHECK(clicks[1] == 1);
}

TEST_CASE("a button shows its state") {
	Interface interface;
	auto& rect = interface.Add("button", {0, 0}, {100, 100});
	auto* image = rect.Object().Get<Image>();
	auto& button = rect.Object().Add<Button>();
	button.squeezes = false;
	auto picture = [](const char* name) {
		auto sprite = std::make_shared<Sprite>();
		sprite->name = name;
		return sprite;
	};
	image->sprite = picture("normal");
	button.pressed = picture("pressed");
	button.selected = picture("selected");
	button.disabled = picture("disabled");
	auto shown = [&] { return interface.world.Step(), image->sprite->name; };
	CHECK(shown() == "normal");
	interface.world.touches.Press({640, 360});
	CHECK(shown() == "pressed");
	CHECK(rect.Object().LocalScale().x == 1);
	interface.world.touches.Release({640, 360});
	CHECK(shown() == "normal");
	button.isSelected = true;
	CHECK(shown() == "selected");
	button.interactable = false;
	CHECK(shown() == "disabled");
	image->sprite = picture("new"); // what it wears from now on
	button.interactable = true;
	button.isSelected = false;
	CHECK(shown() == "new");
}

TEST_CASE("a grid lays itself out") {
	Interface interface;
	auto& rect = interface.Add("grid", {0, 0}, {100, 0});
	rect.SetPivot({0, 1});
	auto& grid = rect.Object().Add<Grid>();
	std::vector<RectTransform*> items;
	for (Vector2 size : {Vector2{10, 20}, {20, 10}, {30, 30}, {10, 10}})
		items.push_back(&interface.Add("item", {0, 0}, size, &rect.Object()));
	items[1]->SetPivot({0, 0});

	struct {
		const char* name;
		int columns;
		Vector2 cell, spacing, padding;
		TextAlign align;
		bool isThirdHidden;
		Vector2 size;
		std::vector<Vector2> middles; // from the upper left corner, downwards
	} cases[] = {
		{"list", 1, {}, {0, 5}, {}, TextAlign::Left, false, {100, 85}, {{5, 10}, {10, 30}, {15, 55}, {5, 80}}},
		{"centred list", 1, {}, {}, {}, TextAlign::Center, false, {100, 70}, {{50, 10}, {50, 25}, {50, 45}, {50, 65}}},
		{"row", 0, {}, {5, 0}, {2, 3}, TextAlign::Left, false, {89, 36}, {{7, 18}, {27, 18}, {57, 18}, {82, 18}}},
		{"grid", 2, {20, 20}, {4, 6}, {}, TextAlign::Left, false, {100, 46}, {{10, 10}, {34, 10}, {10, 36}, {34, 36}}},
		{"gap closed", 2, {20, 20}, {4, 6}, {}, TextAlign::Right, true, {100, 46}, {{66, 10}, {90, 10}, {}, {90, 36}}},
	};
	for (auto& c : cases) {
		CAPTURE(c.name);
		rect.SetSizeDelta({100, 0});
		grid.columns = c.columns, grid.cell = c.cell, grid.spacing = c.spacing, grid.padding = c.padding;
		grid.align = c.align;
		items[2]->Object().SetActive(!c.isThirdHidden);
		interface.world.Step();
		CHECK(rect.Size() == c.size);
		for (size_t i = 0; i < items.size(); i++) {
			if (!items[i]->Object().IsActive()) continue;
			CAPTURE(i);
			Rect area = items[i]->LocalRect();
			Vector3 at = items[i]->Object().LocalPosition();
			CHECK(at.x + area.x + area.width / 2 == doctest::Approx(c.middles[i].x));
			CHECK(-at.y - area.y - area.height / 2 == doctest::Approx(c.middles[i].y));
		}
	}
}

namespace InterfaceTest {

// Ten buttons of 100 units each, in a window of 400.
struct Scrolling : Interface {
	ScrollView* view;
	std::vector<RectTransform*> items;
	int clicks = 0;

	Scrolling() {
		auto& window = Add("window", {0, 0}, {200, 400});
		auto& list = Add("list", {0, 0}, {200, 0}, &window.Object());
		for (int i = 0; i < 10; i++) {
			items.push_back(&Add("item", {0, 0}, {100, 100}, &list.Object()));
			items.back()->Object().Add<Button>().onClick.push_back([this] { clicks++; });
		}
		list.Object().Add<Grid>().align = TextAlign::Center;
		window.Object().Add<ClipArea>();
		view = &window.Object().Add<ScrollView>();
		world.Step();
	}
	float Scrolled() const { return view->Scrolled().y; }
};

} // namespace InterfaceTest

TEST_CASE("a list scrolls, glides and comes back") {
	Scrolling list;
	int scrolls = 0;
	list.view->onScrolled.push_back([&] { scrolls++; });
	CHECK(list.Scrolled() == 0);
	CHECK(list.items[0]->Object().Position().y > 0); // its start is seen, not its middle

	list.Touch({{0, 0}});
	CHECK(list.clicks == 1);
	list.Touch({{0, 0}, {0, 20}, {0, 120}, {0, 120}, {0, 120}, {0, 120}, {0, 120}, {0, 120}, {0, 120}, {0, 120},
		{0, 120}, {0, 120}, {0, 120}, {0, 120}, {0, 120}, {0, 120}});
	CHECK(list.clicks == 1);
	CHECK(list.Scrolled() == doctest::Approx(100).epsilon(0.02)); // a finger that rested doesn't throw it
	CHECK(scrolls > 0);

	list.Touch({{0, 0}, {0, 20}, {0, 40}, {0, 60}, {0, 80}});
	float released = list.Scrolled();
	list.world.Run(0.2f);
	CHECK(list.Scrolled() > released + 20);
	list.Touch({{0, 0}}); // a finger stops it
	released = list.Scrolled();
	list.world.Run(0.2f);
	CHECK(list.Scrolled() == doctest::Approx(released));

	list.Touch({{0, 190}, {0, 170}, {0, -190}, {0, -190}, {0, -190}, {0, -190}, {0, -190}});
	list.Touch({{0, 190}, {0, 170}, {0, 70}, {0, -30}});
	CHECK(list.Scrolled() < -10); // reluctantly beyond its end
	CHECK(list.Scrolled() > -150);
	list.world.Run(1);
	CHECK(list.Scrolled() == doctest::Approx(0));

	list.view->ScrollTo({0, 600});
	for (int i = 2; i < 10; i++) list.items[i]->Object().SetActive(false);
	list.world.Run(1);
	CHECK(list.Scrolled() == doctest::Approx(0)); // shorter than its window
	CHECK(list.world.pointer.ElementAt({640, 360 - 300}) == nullptr);
	list.items[0]->SetSizeDelta({100, 700}); // what is cut away isn't touched
	list.world.Step();
	CHECK(list.world.pointer.ElementAt({640, 360 - 190}) == &list.items[0]->Object());
	CHECK(list.world.pointer.ElementAt({640, 360 - 210}) == nullptr);

	list.view->softEnds = false;
	list.Touch({{0, 0}, {0, -20}, {0, -120}});
	CHECK(list.Scrolled() == doctest::Approx(0));
}

TEST_CASE("what lies in a list can be pulled out across it") {
	using enum PointerEvent;
	Scrolling list;
	auto& person = list.AddHandler(*list.items[2], {BeginDrag, Drag, EndDrag});
	person.answer = [&](PointerData& data) {
		if (data.event == BeginDrag && list.view->GoesAlong(data)) data.handOver = list.view;
	};
	list.Touch({{0, -50}, {0, -30}, {0, 0}});
	CHECK(Noted() == "item begin");
	CHECK(list.Scrolled() > 25);
	list.view->ScrollTo({0, 0});
	list.Touch({{0, -50}, {-30, -45}, {-200, 0}});
	CHECK(Noted() == "item begin, item drag, item drag, item end");
	CHECK(list.Scrolled() == 0);
}

TEST_CASE("a list whose drag was ended comes back from beyond its end") {
	// As a panel does when someone is pulled out of it: its list knows more than others.
	class Panel : public ScrollView {
		void OnPointer(PointerData& data) override {
			ScrollView::OnPointer(data);
			data.endDrag = data.position.x < 500;
		}
	};
	Scrolling list;
	SceneObject& window = list.view->Object();
	list.view->DestroyComponent();
	auto& panel = window.Add<Panel>();
	list.world.Step();
	list.world.touches.Press({640, 360});
	list.world.Step();
	for (Vector2 to : {Vector2{640, 340}, {640, 200}, {400, 200}, {300, 100}})
		list.world.touches.Move(to), list.world.Step();
	CHECK(panel.Scrolled().y < -10);
	list.world.Run(2); // the finger still holds what it has pulled out
	CHECK(panel.Scrolled().y == doctest::Approx(0));
}

TEST_CASE("a slider, and a list's knob") {
	Scrolling list;
	auto& groove = list.Add("groove", {300, 0}, {20, 400});
	auto& knob = list.Add("knob", {0, 0}, {40, 40}, &groove.Object());
	auto& fill = list.Add("fill", {0, 0}, {0, 0}, &groove.Object());
	fill.SetAnchors({0, 0}, {1, 1});
	auto& slider = groove.Object().Add<Slider>();
	slider.handle = &knob.Object();
	slider.fill = &fill.Object();
	int moves = 0;
	slider.onMoved.push_back([&] { moves++; });

	slider.SetValue(2);
	CHECK(slider.Value() == 1);
	slider.SetValue(0.25f);
	CHECK(fill.Size() == Vector2{5, 400});
	CHECK(knob.Object().LocalPosition().x == doctest::Approx(-5));
	CHECK(moves == 0);

	slider.vertical = true;
	list.view->SetEnabled(false); // started anew with the knob
	auto& view = list.view->Object().Add<ScrollView>();
	view.knob = &slider;
	list.world.Step();
	CHECK(slider.Value() == 0);
	CHECK(knob.Object().LocalPosition().y == doctest::Approx(200));
	list.Touch({{300, 200}, {300, 100}, {300, 0}});
	CHECK(moves > 0);
	CHECK(view.Scrolled().y == doctest::Approx(300));
	view.ScrollTo({0, 600});
	list.world.Step();
	CHECK(slider.Value() == doctest::Approx(1));
	for (auto* item : list.items) item->Object().SetActive(false);
	list.world.Run(1);
	CHECK_FALSE(groove.Object().IsActive()); // there is nothing to scroll
}
