#include "roleplay/characters/character_panel_list.h"
#include "engine/classes.h"
#include "engine/grid.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"

namespace Kestrane::Fablion {

// ---- CharacterPanelUIViewSlot

void CharacterPanelUIViewSlot::Authored(Fields& f) { f("m_chosen", m_chosen); }

void CharacterPanelUIViewSlot::InitCharacterPanelViewSlot(CharacterPanelUIView& view) {
	m_view = &view;
	m_normal = Object().Get<Image>()->sprite;
	Object().Get<RectTransform>()->SetSizeDelta({});
	Object().SetActive(false);
}

void CharacterPanelUIViewSlot::SetCharacter(FblCharacter& character) {
	m_character = &character;
	Object().SetActive(true);
	SceneObject& person = character.Object();
	person.SetParent(&Object());
	person.SetActive(true);
	person.SetLocalAngle(0);
	character.Owner()->Tweener().StopScaleTweens();
	if (character.Draggable()) character.Draggable()->SetIsActive(true);

	InterpolatePosition();
	InterpolateScale(m_defaultCharScaleInsidePanel);
	InterpolateSize();
}

FblCharacter* CharacterPanelUIViewSlot::TakeCharacter() {
	FblCharacter* character = m_character;
	m_character = nullptr;
	m_characterPosInterpolation = m_characterScaleInterpolation = nullptr;
	return character;
}

Vector2 CharacterPanelUIViewSlot::Sizing() const {
	if (IsEmpty()) return {};
	return {100, m_character->m_isAdult ? 140.0f : 120.0f};
}

// The feet stand on the slot's floor.
Vector2 CharacterPanelUIViewSlot::RestPlace() const {
	float floor = 13 - Sizing().y / 2;
	BoxCollider2D* feet = m_character->Owner()->m_bottom;
	return {0, floor - (feet ? feet->Object().LocalPosition().y : 0) * m_defaultCharScaleInsidePanel};
}

void CharacterPanelUIViewSlot::OnEmpty() {
	if (Object().IsSelfActive()) InterpolateSize();
}

void CharacterPanelUIViewSlot::InterpolatePosition() {
	SceneObject& person = m_character->Object();
	m_characterPosInterpolation =
		std::make_shared<InterpolationVec2>(person.LocalPosition().XY(), RestPlace(), m_interpolationDuration);
	m_characterPosInterpolation->OnLerp([&person](Vector2 at) { person.SetLocalPosition(at); });
}

void CharacterPanelUIViewSlot::InterpolateScale(float target) {
	SceneObject& person = m_character->Object();
	m_characterScaleInterpolation =
		std::make_shared<InterpolationVec2>(person.LocalScale().XY(), Vector2{target, target}, m_interpolationDuration);
	m_characterScaleInterpolation->OnLerp([&person](Vector2 scale) { person.SetLocalScale({scale, 1}); });
}

void CharacterPanelUIViewSlot::InterpolateSize() {
	auto* rect = Object().Get<RectTransform>();
	m_slotSizeInterpolation = std::make_shared<InterpolationVec2>(rect->Size(), Sizing(), m_interpolationDuration);
	m_slotSizeInterpolation->OnLerp([rect](Vector2 size) { rect->SetSizeDelta(size); });
}

void CharacterPanelUIViewSlot::UpdateCharacterPanelViewSlot(float dt) {
	auto isOver = [dt](auto& interpolation) {
		if (!interpolation || interpolation->Run(dt)) return false;
		interpolation = nullptr;
		return true;
	};
	isOver(m_characterPosInterpolation);
	isOver(m_characterScaleInterpolation);
	if (isOver(m_slotSizeInterpolation) && IsEmpty()) Object().SetActive(false);
}

void CharacterPanelUIViewSlot::OnPointer(PointerData& data) {
	bool isDown = data.event == PointerEvent::Down;
	m_view->CharPanel().OnPointerDown(isDown);
	m_view->SetSelectedSlot(isDown && !IsEmpty() ? this : nullptr);
}

void CharacterPanelUIViewSlot::OnSelected(bool isSelected) {
	Object().Get<Image>()->sprite = isSelected ? m_chosen : m_normal;
	if (IsEmpty()) return;
	InterpolateScale(m_defaultCharScaleInsidePanel + (isSelected ? 1 : 0));
	InterpolatePosition();
}

void CharacterPanelUIViewSlot::Pull(float way) {
	m_characterPosInterpolation = nullptr;
	m_character->Object().SetLocalPosition(RestPlace() + Vector2{std::min(way, 0.0f), 0});
}

// What can't be seen costs nothing.
void CharacterPanelUIViewSlot::CheckIfInsideOfScreen() {
	if (IsEmpty()) return;
	Rect window = m_view->Object().Get<RectTransform>()->LocalRect();
	float y = m_view->Object().PointToLocal(Object().Position().XY()).y, height = Sizing().y;
	m_character->Object().SetActive(y > window.y - height && y < window.y + window.height + height);
}

// ---- CharacterPanelUIView

void CharacterPanelUIView::InitCharacterPanelView(CharacterPanelUI& panel, size_t slotCount) {
	m_charPanel = &panel;
	auto* first = Object().GetBelow<CharacterPanelUIViewSlot>();
	if (!first) return;
	m_slots.push_back(first);
	while (m_slots.size() < slotCount) {
		SceneObject& slot = Clone(first->Object(), first->Object().Parent());
		slot.name += std::to_string(m_slots.size() + 1);
		m_slots.push_back(slot.Get<CharacterPanelUIViewSlot>());
	}
	for (CharacterPanelUIViewSlot* slot : m_slots) slot->InitCharacterPanelViewSlot(*this);
	Object().Get<ScrollView>()->onScrolled.push_back([this] { CheckSlotInsideOfScreen(); });
}

void CharacterPanelUIView::AfterInitComponent(const std::vector<Ref<FblCharacter>>& characters) {
	for (size_t i = 0; i < characters.size(); i++) m_slots[i]->SetCharacter(*characters[i]);
	UpdateCharacterPanelView(1); // they are there already
	Redraw();
}

void CharacterPanelUIView::UpdateCharacterPanelView(float dt) {
	for (CharacterPanelUIViewSlot* slot : m_slots) slot->UpdateCharacterPanelViewSlot(dt);
	if (m_scrollInterpolation && !m_scrollInterpolation->Run(dt)) m_scrollInterpolation = nullptr;
}

bool CharacterPanelUIView::SlotIsAnimating() const {
	return std::ranges::any_of(m_slots, [](auto& slot) { return slot->IsAnimating(); });
}

std::vector<FblCharacter*> CharacterPanelUIView::Characters() const {
	std::vector<FblCharacter*> characters;
	for (auto& slot : m_slots)
		if (!slot->IsEmpty()) characters.push_back(slot->Character());
	return characters;
}

// ---- Somebody comes

void CharacterPanelUIView::OnAttachChar(FblCharacter& character) {
	size_t target = NearestSlot(character.Object().Position().XY());
	if (!m_slots[target]->IsEmpty()) RollDown(++target);
	m_slots[target]->SetCharacter(character);
	Redraw();
	ScrollInto(*m_slots[target]);
}

// Whoever was dropped on the last one in view would be gone, and who came from afar into a list that was scrolled down.
void CharacterPanelUIView::ScrollInto(const CharacterPanelUIViewSlot& slot) {
	auto* scroller = Object().Get<ScrollView>();
	Rect window = Object().Get<RectTransform>()->LocalRect();
	float middle = Object().PointToLocal(slot.Object().Position().XY()).y, half = slot.Sizing().y / 2;
	float below = window.y - (middle - half), above = middle + half - (window.y + window.height);
	if (std::max(below, above) < 10) return;
	float now = scroller->Scrolled().y, to = below > above ? now + below : now - above;
	m_scrollInterpolation = std::make_shared<InterpolationFloat>(now, to, 0.2f);
	m_scrollInterpolation->OnLerp([scroller](float y) { scroller->ScrollTo({0, y}); });
}

// The first one when all are far away.
size_t CharacterPanelUIView::NearestSlot(Vector2 world) const {
	auto toPanel = [this](Vector2 at) { return m_charPanel->Object().PointToLocal(at); };
	size_t nearest = 0;
	float least = 200; // as far as the next place behind the last one
	for (size_t i = 0; i < m_slots.size() && !m_slots[i]->IsEmpty(); i++) {
		float distance = Distance(toPanel(m_slots[i]->Object().Position().XY()), toPanel(world));
		if (distance < least) nearest = i, least = distance;
	}
	return nearest;
}

void CharacterPanelUIView::RollDown(size_t endIndex) {
	for (size_t i = m_slots.size() - 1; i > endIndex; i--)
		if (FblCharacter* character = m_slots[i - 1]->TakeCharacter()) m_slots[i]->SetCharacter(*character);
}

// ---- Somebody goes

void CharacterPanelUIView::SetSelectedSlot(CharacterPanelUIViewSlot* slot) {
	if (m_selectedSlot) m_selectedSlot->OnSelected(false);
	m_selectedSlot = slot;
	if (slot) slot->OnSelected(true);
}

void CharacterPanelUIView::OnDetachChar(Vector2 screenPos) {
	FblCharacter* character = m_selectedSlot->TakeCharacter();
	SetSelectedSlot(nullptr);
	m_charPanel->OnDetachChar(*character, screenPos);
	AutoFit();
	Redraw();
}

// Whoever waits behind the gap moves up.
void CharacterPanelUIView::AutoFit() {
	for (size_t i = 1; i < m_slots.size(); i++)
		if (m_slots[i - 1]->IsEmpty() && !m_slots[i]->IsEmpty())
			m_slots[i - 1]->SetCharacter(*m_slots[i]->TakeCharacter());
	for (CharacterPanelUIViewSlot* slot : m_slots)
		if (slot->IsEmpty()) slot->OnEmpty();
}

void CharacterPanelUIView::Redraw() {
	if (auto* grid = Object().GetBelow<Grid>()) grid->Arrange();
	CheckSlotInsideOfScreen();
}

void CharacterPanelUIView::CheckSlotInsideOfScreen() {
	for (CharacterPanelUIViewSlot* slot : m_slots) slot->CheckIfInsideOfScreen();
}

// ---- CharacterPanelUIScrollRect

void CharacterPanelUIScrollRect::OnPointer(PointerData& data) {
	auto& view = *Object().Get<CharacterPanelUIView>();
	CharacterPanelUI& panel = view.CharPanel();
	if (data.event == PointerEvent::Down || data.event == PointerEvent::Up)
		return panel.OnPointerDown(data.event == PointerEvent::Down);
	ScrollView::OnPointer(data);

	CharacterPanelUIViewSlot* slot = view.SelectedSlot();
	if (data.event != PointerEvent::Drag || !slot) return;
	auto fingerIn = [](const Component& element, Vector2 position) {
		return element.Object().PointToLocal(Camera::Main()->ScreenToWorld(position).XY());
	};
	float way = fingerIn(*slot, data.position).x - fingerIn(*slot, data.pressPosition).x;
	bool isInside = panel.Object().Get<RectTransform>()->LocalRect().Contains(fingerIn(panel, data.position));
	if (isInside || way >= 0) return slot->Pull(way);
	data.endDrag = true;
	view.OnDetachChar(data.position);
}

COMPONENT(CharacterPanelUIScrollRect)
COMPONENT(CharacterPanelUIView)
COMPONENT(CharacterPanelUIViewSlot)

} // namespace Kestrane::Fablion
