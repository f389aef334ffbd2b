#include "engine/layers.h"
#include "engine/world.h"
#include <doctest/doctest.h>

namespace CollideTest {

constexpr int Surface = 8; // a layer
std::string notes;
std::string Noted() { return std::exchange(notes, {}); }
void Append(std::string& list, const std::string& entry) { list += (list.empty() ? "" : ", ") + entry; }

class Listener : public Component {
public:
	std::function<void(const std::string& what, Collider2D& other)> onTouch;

	bool HearsTouches() const override { return true; }
	void TouchBegan(Collider2D& other) override { Note("began", other); }
	void TouchLasts(Collider2D& other) override { Note("lasts", other); }
	void TouchEnded(Collider2D& other) override { Note("ended", other); }
	void Note(const std::string& what, Collider2D& other) {
		Append(notes, Object().name + " " + what + " " + other.Object().name);
		if (onTouch) onTouch(what, other);
	}
};

BoxCollider2D& MakeBox(const std::string& name, Vector2 position, Vector2 size = {1, 1}) {
	auto& object = CreateObject(name);
	object.SetPosition(position);
	auto& box = object.Add<BoxCollider2D>();
	box.size = size;
	return box;
}

std::string Names(const std::vector<Collider2D*>& colliders) {
	std::string names;
	for (auto* collider : colliders) Append(names, collider->Object().name);
	return names;
}

} // namespace CollideTest
using namespace CollideTest;

TEST_CASE("a step tells all that ended, then all that began, then all that last") {
	World world;
	auto& finger = MakeBox("finger", {0, 0});
	finger.Object().Add<Listener>(); // added after the box
	MakeBox("left", {-0.9f, 0});
	MakeBox("middle", {0, 0});
	MakeBox("right", {1.2f, 0});
	MakeBox("above", {0, 1}, {0.5f, 1}).Object().Add<Listener>(); // shares an edge
	world.Step();
	CHECK(Noted() ==
		"finger began left, finger began middle, finger began above, above began finger, above began middle");
	finger.Object().SetPosition({0.3f, 0});
	world.Step();
	CHECK(Noted() ==
		"finger ended left, finger began right, finger lasts middle, finger lasts above, above lasts finger, above "
		"lasts middle");
	finger.offset = {0, -5}; // a changed shape counts like a moved object
	world.Step();
	CHECK(Noted() ==
		"finger ended middle, finger ended above, above ended finger, finger ended right, above lasts middle");
}

TEST_CASE("switching off ends the touches inside that very call") {
	World world;
	auto& moving = MakeBox("moving", {0, 0});
	auto& holder = CreateObject("holder");
	moving.Object().SetParent(&holder);
	moving.Object().Add<Listener>();
	auto& place = MakeBox("place", {0.5f, 0});

	struct {
		const char* name;
		std::function<void()> off, on;
	} ways[] = {
		{"the own box", [&] { moving.SetEnabled(false); }, [&] { moving.SetEnabled(true); }},
		{"the other box", [&] { place.SetEnabled(false); }, [&] { place.SetEnabled(true); }},
		{"an object above", [&] { holder.SetActive(false); }, [&] { holder.SetActive(true); }},
		{"the other object", [&] { place.Object().SetActive(false); }, [&] { place.Object().SetActive(true); }},
		{"destroyed", [&] { place.Object().Destroy(); }, [] {}},
	};
	for (auto& way : ways) {
		CAPTURE(way.name);
		world.Step();
		CHECK(Noted() == "moving began place");
		way.off();
		CHECK(Noted() == "moving ended place");
		world.Step();
		CHECK(Noted() == "");
		way.on();
		CHECK(Noted() == ""); // heard of with the next step
	}

	MakeBox("last", {0, 0});
	world.Step();
	Noted();
	holder.Destroy();
	CHECK(Noted() == "moving ended last");
}

TEST_CASE("who is told of a touch may do anything") {
	World world;
	auto& a = MakeBox("a", {0, 0});
	auto& b = MakeBox("b", {0, 0});
	auto& c = MakeBox("c", {0, 0});
	Ref<SceneObject> second = &b.Object();
	auto& first = a.Object().Add<Listener>();
	b.Object().Add<Listener>();

	SUBCASE("switch its own box off") {
		first.onTouch = [&](auto& what, auto&) {
			if (what == "began") a.SetEnabled(false);
		};
		world.Step();
		CHECK(Noted() == "a began b, a ended b, b began c"); // b never heard of a, c came too late for it
	}
	SUBCASE("destroy the other, and make new ones") {
		first.onTouch = [&](auto& what, auto& other) {
			if (what != "began" || &other != &b) return;
			for (int i = 0; i < 100; i++) MakeBox("new", {9, 9});
			other.Object().Destroy();
		};
		world.Step();
		CHECK(Noted() == "a began b, a ended b, a began c");
		CHECK(!second);
	}
	SUBCASE("switch a box off and on: it begins anew with the next step") {
		world.Step();
		Noted();
		first.onTouch = [&](auto& what, auto& other) {
			if (what == "lasts" && &other == &c) c.SetEnabled(false), c.SetEnabled(true);
		};
		world.Step();
		CHECK(Noted() == "a lasts b, b lasts a, a lasts c, a ended c, b ended c");
		world.Step();
		CHECK(Noted() == "a began c, b began c, a lasts b, b lasts a");
	}
	SUBCASE("remove itself: the next listener is still told") {
		a.Object().Add<Listener>();
		c.SetEnabled(false);
		first.onTouch = [&](auto&, auto&) { first.DestroyComponent(); };
		world.Step();
		CHECK(Noted() == "a began b, a began b, b began a");
	}
}

TEST_CASE("what lies under a point") {
	World world;
	// A "C", open to the right, drawn clockwise.
	std::vector<Vector2> c{{0, 0}, {0, 3}, {3, 3}, {3, 2}, {1, 2}, {1, 1}, {3, 1}, {3, 0}};
	auto& concave = CreateObject("c").Add<PolygonCollider2D>();
	auto& star = CreateObject("star").Add<PolygonCollider2D>();
	star.Object().SetPosition({10, 0});
	for (int i = 0; i < 10; i++) {
		float angle = ToRadians(i * 36.0f), radius = i % 2 ? 1 : 3;
		star.points.push_back({radius * std::cos(angle), radius * std::sin(angle)});
	}
	auto& circle = CreateObject("circle").Add<CircleCollider2D>();
	circle.Object().SetPosition({20, 0});
	circle.radius = 1;
	auto& turned = MakeBox("turned", {30, 0}, {2, 2});
	turned.Object().SetLocalAngle(45);

	for (float mirror : {1.0f, -1.0f}) {
		for (size_t first = 0; first < c.size(); first++) { // whichever corner comes first
			std::ranges::rotate(c, c.begin() + 1);
			concave.points = c;
			concave.Object().SetLocalScale({mirror, 1, 1});
			struct {
				Vector2 point;
				bool isInside;
			} points[] = {{{0.5f, 1.5f}, true}, {{2.5f, 0.5f}, true}, {{2.5f, 2.5f}, true}, {{2, 1.5f}, false},
				{{1.1f, 1.1f}, false}, {{-0.1f, 1}, false}, {{3.1f, 0.5f}, false}};
			for (auto& [point, isInside] : points) {
				CAPTURE(point.x);
				CAPTURE(point.y);
				CHECK(CollidersAt({mirror * point.x, point.y}).size() == isInside);
				CHECK(concave.Contains({mirror * point.x, point.y}) == isInside);
			}
		}
	}
	struct {
		Vector2 point;
		const char* names;
	} others[] = {
		{{10, 0}, "star"},
		{{12.8f, 0}, "star"},
		{{11.5f, 1.2f}, ""},
		{{20.6f, 0.6f}, "circle"},
		{{20.8f, 0.8f}, ""},
		{{31.3f, 0}, "turned"},
		{{30.9f, 0.9f}, ""},
	};
	for (auto& [point, names] : others) CHECK(Names(CollidersAt(point)) == std::string(names));

	SUBCASE("in the order of the tree, whichever came first") {
		auto& late = MakeBox("late", {40, 0});
		auto& early = MakeBox("early", {40, 0});
		auto& child = MakeBox("child", {40, 0});
		child.Object().SetParent(&early.Object());
		early.Object().SetSiblingIndex(0);
		CHECK(Names(CollidersAt({40, 0})) == "early, child, late");
		late.SetEnabled(false);
		child.Object().layer = IgnoreRaycastLayer;
		CHECK(Names(CollidersAt({40, 0})) == "early");
		early.Object().SetActive(false);
		CHECK(CollidersAt({40, 0}).empty());
		CHECK(early.WorldBounds() == Bounds{{40, 0}, {1, 1}});
	}
	SUBCASE("nothing of no size") {
		turned.Object().SetLocalScale({0, 0, 1});
		turned.Object().Add<Listener>();
		MakeBox("around", {30, 0}, {5, 5});
		world.Step();
		CHECK(Names(CollidersAt({30, 0})) == "around");
		CHECK(Noted() == "");
		CHECK(turned.WorldBounds() == Bounds{{30, 0}, {0, 0}});
	}
}

TEST_CASE("a cast box meets the nearest first") {
	World world;
	auto add = [&](const char* name, Vector2 position, Vector2 size, int layer = Surface) -> BoxCollider2D& {
		auto& box = MakeBox(name, position, size);
		box.Object().layer = layer;
		return box;
	};
	add("floor", {0, -5}, {100, 1});
	add("low twin", {1, -3}, {2, 1});
	add("high twin", {-1, -3}, {2, 1}).Object().SetSiblingIndex(0);
	add("here", {0, 0.5f}, {0.2f, 0.2f});
	add("aside", {3, -3}, {1, 1});
	add("behind", {0, 4}, {1, 1});
	add("other layer", {0, -1}, {1, 1}, 0);
	add("too far", {0, -30}, {9, 1});
	auto& slope = add("slope", {0, -8}, {2, 2});
	slope.Object().SetLocalAngle(45);

	auto cast = [&](Vector2 size, Vector2 direction) {
		std::string found;
		for (auto& hit : BoxCast({0, 0}, size, direction, 20, Surface)) {
			char text[64];
			std::snprintf(text, sizeof text, "%s %.2f", hit.collider->Object().name.c_str(), hit.distance);
			Append(found, text);
		}
		return found;
	};
	CHECK(cast({1, 1}, {0, -1}) == "here 0.00, high twin 2.00, low twin 2.00, floor 4.00, slope 6.09");
	CHECK(cast({1, 0}, {0, 3}) == "here 0.40, behind 3.50"); // a flat box, and a direction of any length
}

TEST_CASE("a finger has one phase a step") {
	using enum TouchPhase;
	Touches touches;
	auto check = [&](std::optional<TouchPhase> phase, float x = 0) {
		touches.Step();
		auto touch = touches.Current();
		REQUIRE(touch.has_value() == phase.has_value());
		if (!phase) return;
		CHECK(touch->phase == *phase);
		CHECK(touch->position.x == x);
	};
	touches.Move({5, 0}); // a mouse without a pressed button
	check({});

	touches.Press({1, 0}); // a tap shorter than a step
	touches.Release({1, 0});
	check(Began, 1), check(Ended, 1), check({});

	touches.Press({1, 0}); // a quick swipe keeps its way; a still finger still reports
	touches.Move({2, 0});
	touches.Move({9, 0});
	check(Began, 1), check(Moved, 9), check(Moved, 9);
	touches.Cancel();
	touches.Cancel();
	check(Ended, 9), check({});

	touches.Press({1, 0}); // the end got lost
	check(Began, 1);
	touches.Press({4, 0});
	check(Ended, 1), check(Began, 4), check(Moved, 4);
}

TEST_CASE("of several fingers the latest counts, unless the one before holds something") {
	enum Finger { Thumb, Second, Third };
	Touches touches;
	auto positions = [&](int steps) { // where the finger that counts is seen
		std::vector<float> all;
		for (; steps > 0; steps--) {
			touches.Step();
			if (auto touch = touches.Current()) all.push_back(touch->position.x);
		}
		return all;
	};
	touches.Press({1, 0}, Thumb);
	touches.Press({2, 0}, Second); // together with the first: a pinch
	touches.Release({2, 0}, Second);
	CHECK(positions(14) == std::vector<float>(14, 1));
	touches.Press({2, 0}, Second);
	touches.Move({3, 0}, Thumb);
	touches.Release({3, 0}, Thumb);
	CHECK(positions(3) == std::vector<float>{1, 2, 2});

	touches.Hold();
	touches.Press({4, 0}, Third);
	touches.Move({5, 0}, Second);
	touches.Release({4, 0}, Third);
	CHECK(positions(2) == std::vector<float>{5, 5});
	touches.Press({4, 0}, Third);
	touches.Release({5, 0}, Second);
	touches.Move({6, 0}, Third); // it was ignored, and stays so
	CHECK(positions(2) == std::vector<float>{5});
	touches.Press({7, 0}, Second);
	CHECK(positions(1) == std::vector<float>{7});

	touches.Hold();
	positions(600); // its end got lost
	touches.Press({8, 0}, Third);
	CHECK(positions(2) == std::vector<float>{7, 8});
}

TEST_CASE("after ten seconds of drumming the next touch is answered at once, and no tap is torn") {
	Touches touches;
	std::optional<TouchPhase> before;
	auto step = [&] {
		touches.Step();
		auto touch = touches.Current();
		bool isDown = before && *before != TouchPhase::Ended;
		if (touch) CHECK((touch->phase == TouchPhase::Began) == !isDown);
		before = touch ? std::optional(touch->phase) : std::nullopt;
	};
	for (int tap = 0; tap < 300; tap++) {
		touches.Press({1, 0});
		touches.Move({2, 0});
		touches.Release({2, 0});
		step(), step();
	}
	touches.Press({9, 0});
	int steps = 0;
	while (!touches.Current() || touches.Current()->position.x != 9) step(), steps++;
	CHECK(steps < 20);
}
