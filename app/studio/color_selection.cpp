#include "app/studio/color_selection.h"
#include "engine/classes.h"
#include "roleplay/characters/character_view.h"

namespace Kestrane::Fablion {

void CharacterUIColorSelection::Authored(Fields& f) {
	f("m_isChangeSkin", m_isChangeSkin), f("m_componentsToChange", m_componentsToChange);
	f("m_skinToChange", m_skinToChange);
}

void CharacterUIColorSelection::InitComponent() {
	auto* picture = Object().Get<Image>();
	if (picture && picture->sprite) m_texture = ToTexture(*picture->sprite);
	m_rect = Object().Get<RectTransform>()->LocalRect();
	m_pointer = Object().ChildCount() > 0 ? Object().Child(0).Get<RectTransform>() : nullptr;
}

// ---- The finger

bool CharacterUIColorSelection::Takes(PointerEvent event) const {
	return event != PointerEvent::Down && event != PointerEvent::Up;
}

void CharacterUIColorSelection::OnPointer(PointerData& data) {
	if (data.event == PointerEvent::EndDrag) m_isDrag = false;
	else if (data.event == PointerEvent::Drag && m_isDrag) MovePointer(data.position);
	else if (data.event != PointerEvent::Drag && IsActive()) {
		m_isDrag = data.event == PointerEvent::BeginDrag;
		if (data.event == PointerEvent::Click) PlaySound("ui_tap");
		MovePointer(data.position);
	}
}

void CharacterUIColorSelection::MovePointer(Vector2 screenPosition) {
	if (!m_pointer) return;
	m_pointer->Object().SetActive(true);
	Vector2 at = GetLocalPointInRectangle(screenPosition), half{m_rect.width / 2, m_rect.height / 2};
	m_pointer->SetAnchoredPosition({std::clamp(at.x, -half.x, half.x), std::clamp(at.y, -half.y, half.y)});
	GetColorFromPixelPos(m_pointer->AnchoredPosition());
}

Vector2 CharacterUIColorSelection::GetLocalPointInRectangle(Vector2 screenPosition) const {
	return Object().PointToLocal(Camera::Main()->ScreenToWorld(screenPosition).XY());
}

// ---- The colour

void CharacterUIColorSelection::GetColorFromPixelPos(Vector2 position) {
	Vector2 inside{position.x - m_rect.x, position.y - m_rect.y};
	if (!m_texture || inside.x <= 0 || inside.y <= 0 || inside.x >= m_rect.width || inside.y >= m_rect.height) return;
	m_px = int(inside.x * float(m_texture->width) / m_rect.width);
	m_py = int(inside.y * float(m_texture->height) / m_rect.height);
	Color32 color = m_texture->pixels[size_t(m_py * m_texture->width + m_px)];
	m_shownColor = color;
	if (m_isChangeSkin) {
		if (!m_skinToChange) return;
		if (auto* view = m_skinToChange->Object().Get<FblCharacterView>()) view->BecomeHuman();
		m_skinToChange->SetSkinColor(color);
		return;
	}
	for (CharacterComponent* slot : m_componentsToChange)
		if (slot && slot->Object().IsActive()) slot->ChangeColor(color, false);
}

static int Difference(Color32 a, Color32 b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b); }

void CharacterUIColorSelection::ShowColor(Color32 color) {
	if (m_isDrag || !m_texture || !m_pointer || m_shownColor == color) return;
	m_shownColor = color;
	const int width = m_texture->width, height = m_texture->height, step = width / 64;
	const int rows = m_isChangeSkin ? 1 : 2;
	int nearest = 1000;
	for (int y = height / rows / 2; y < height; y += height / rows)
		for (int x = step * 2; x <= width - step * 2; x += step) {
			int difference = Difference(m_texture->pixels[size_t(y * width + x)], color);
			if (difference >= nearest) continue;
			nearest = difference;
			m_pointer->SetAnchoredPosition({m_rect.x + m_rect.width * (float(x) + 0.5f) / float(width),
				m_rect.y + m_rect.height * (float(y) + 0.5f) / float(height)});
		}
}

COMPONENT(CharacterUIColorSelection)

} // namespace Kestrane::Fablion
