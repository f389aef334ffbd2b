#include "engine/slider.h"
#include "engine/classes.h"

void Slider::Authored(Fields& f) {
	f("vertical", vertical);
	f("fill", fill), f("handle", handle);
	f("value", m_value);
}

void Slider::SetValue(float value) {
	m_value = std::clamp(value, 0.0f, 1.0f);
	if (auto* rect = fill ? fill->Get<RectTransform>() : nullptr) {
		if (vertical) rect->SetAnchors({rect->AnchorMin().x, 1 - m_value}, rect->AnchorMax());
		else rect->SetAnchors(rect->AnchorMin(), {m_value, rect->AnchorMax().y});
	}
	if (auto* rect = handle ? handle->Get<RectTransform>() : nullptr) {
		Vector2 place = vertical ? Vector2{0.5f, 1 - m_value} : Vector2{m_value, 0.5f};
		rect->SetAnchors(place, place);
	}
}

void Slider::OnPointer(PointerData& data) {
	m_isHeld = data.event != PointerEvent::Up && data.event != PointerEvent::EndDrag;
	auto* rect = Object().Get<RectTransform>();
	if (!m_isHeld || !rect || !Camera::Main()) return;
	Rect way = rect->LocalRect();
	Vector2 finger = Object().PointToLocal(Camera::Main()->ScreenToWorld(data.position).XY());
	SetValue(vertical ? (way.y + way.height - finger.y) / way.height : (finger.x - way.x) / way.width);
	for (auto& call : std::vector(onMoved)) call();
}

COMPONENT(Slider)
