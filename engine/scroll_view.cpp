#include "engine/scroll_view.h"
#include "engine/classes.h"
#include "engine/grid.h"
#include "engine/world.h"

void ScrollView::Authored(Fields& f) {
	f("horizontal", horizontal), f("vertical", vertical), f("softEnds", softEnds);
	f("knob", knob);
}

// So that the finger finds it between its children, too.
void ScrollView::Created() {
	if (!Object().Get<Image>()) Object().Add<Image>().color.a = 0;
}

void ScrollView::Started() {
	if (knob)
		knob->onMoved.push_back([self = Ref<ScrollView>(this)] {
			if (self) self->FollowKnob();
		});
	if (!Content()) return;
	if (auto* grid = Content()->Object().Get<Grid>()) grid->Arrange();
	Put(NearestRest());
	m_last = Content()->AnchoredPosition();
}

RectTransform* ScrollView::Content() const {
	return Object().ChildCount() > 0 ? Object().Child(0).Get<RectTransform>() : nullptr;
}

// ---- Where the content is

Rect ScrollView::ContentArea() const {
	Rect area = Content()->LocalRect();
	Vector3 at = Content()->Object().LocalPosition(), scale = Content()->Object().LocalScale();
	return {at.x + area.x * scale.x, at.y + area.y * scale.y, area.width * scale.x, area.height * scale.y};
}

Vector2 ScrollView::Scrolled() const {
	Rect view = Object().Get<RectTransform>()->LocalRect(), area = ContentArea();
	return {view.x - area.x, area.y + area.height - view.y - view.height};
}

void ScrollView::ScrollTo(Vector2 scrolled) {
	m_speed = {};
	Put(scrolled);
	Put(NearestRest());
}

void ScrollView::Put(Vector2 scrolled) {
	Vector2 way = scrolled - Scrolled();
	Content()->SetAnchoredPosition(
		Content()->AnchoredPosition() + Vector2{horizontal ? -way.x : 0, vertical ? way.y : 0});
}

Vector2 ScrollView::End() const {
	Rect view = Object().Get<RectTransform>()->LocalRect(), area = ContentArea();
	return {std::max(area.width - view.width, 0.0f), std::max(area.height - view.height, 0.0f)};
}

Vector2 ScrollView::NearestRest() const {
	Vector2 now = Scrolled(), end = End();
	return {horizontal ? std::clamp(now.x, 0.0f, end.x) : now.x, vertical ? std::clamp(now.y, 0.0f, end.y) : now.y};
}

// ---- The finger

bool ScrollView::GoesAlong(const PointerData& data) const {
	Vector2 way = data.position - data.pressPosition;
	return std::fabs(way.x) > std::fabs(way.y) ? horizontal : vertical;
}

bool ScrollView::Takes(PointerEvent event) const {
	return event == PointerEvent::BeginDrag || event == PointerEvent::Drag || event == PointerEvent::EndDrag;
}

// Beyond an end it follows the finger reluctantly.
static float Pulled(float from, float way, float end) {
	float to = from + way, free = std::clamp(to, std::min(from, 0.0f), std::max(from, end));
	return free + (to - free) * 0.4f;
}

void ScrollView::OnPointer(PointerData& data) {
	if (!Content() || !Camera::Main()) return;
	Vector2 finger = Object().PointToLocal(Camera::Main()->ScreenToWorld(data.position).XY());
	Vector2 way = finger - std::exchange(m_finger, finger), now = Scrolled(), end = End();
	if (data.event != PointerEvent::Drag) return;
	Put({Pulled(now.x, -way.x, end.x), Pulled(now.y, way.y, end.y)});
}

// ---- By itself

void ScrollView::LateStep(float dt) {
	if (!Content()) return;
	if (auto* grid = Content()->Object().Get<Grid>()) grid->Arrange(); // it may have got longer in this step
	const Pointer& pointer = World::Current().pointer;
	if (pointer.Dragged() == &Object()) {
		Vector2 way = Content()->AnchoredPosition() - m_last;
		m_speed += (Vector2{-way.x, way.y} / dt - m_speed) * 0.3f;
	} else {
		if (pointer.Touched() && pointer.Touched()->IsBelow(Object())) m_speed = {}; // a finger stops it
		Glide(dt);
	}
	if (!softEnds) Put(NearestRest());
	ShowKnob();
	if (m_last == Content()->AnchoredPosition()) return;
	m_last = Content()->AnchoredPosition();
	for (auto& call : std::vector(onScrolled)) call();
}

void ScrollView::Glide(float dt) {
	Vector2 back = NearestRest() - Scrolled();
	auto slowed = [](float speed, float back) {
		return back == 0 ? speed * 0.96f : speed + (back * 6 - speed) * 0.4f; // a soft spring
	};
	m_speed = {slowed(m_speed.x, back.x), slowed(m_speed.y, back.y)};
	bool isOver = m_speed.Length() < 5 && back.Length() < 1;
	if (isOver) m_speed = {};
	Put(isOver ? NearestRest() : Scrolled() + m_speed * dt);
}

void ScrollView::ShowKnob() {
	if (!knob || knob->IsHeld()) return;
	Vector2 end = End(), now = Scrolled();
	float way = knob->vertical ? end.y : end.x;
	knob->Object().SetActive(way > 0);
	if (way > 0) knob->SetValue((knob->vertical ? now.y : now.x) / way);
}

void ScrollView::FollowKnob() {
	if (!Content()) return;
	Vector2 to = Scrolled(), end = End();
	if (knob->vertical) to.y = end.y * knob->Value();
	else to.x = end.x * knob->Value();
	ScrollTo(to);
}

COMPONENT(ScrollView)
