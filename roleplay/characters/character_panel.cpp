#include "roleplay/characters/character_panel.h"
#include "engine/classes.h"
#include "engine/grid.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_pool.h"
#include "roleplay/interaction/user_input_controller.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/gameplay_ui.h"

namespace Kestrane::Fablion {

// ---- CharacterPanelUIViewSlot

void CharacterPanelUIViewSlot::SetCharacter(FblCharacter* character, bool isAtOnce) {
	Object().SetActive(character);
	if (m_character == character) return;
	m_character = character;
	m_share = 1;
	if (!character) return;
	SceneObject& person = character->Object();
	person.SetParent(&Object());
	person.SetActive(true);
	if (character->Owner()) character->Owner()->Tweener().StopScaleTweens();
	m_from = person.LocalPosition().XY(), m_fromScale = person.LocalScale().XY();
	m_share = 0;
	if (isAtOnce) UpdateCharacterPanelViewSlot(m_interpolationDuration);
}

// The feet stand on the slot's floor.
Vector2 CharacterPanelUIViewSlot::RestPlace() const {
	constexpr float floor = -60;
	BoxCollider2D* bottom = m_character->Object().Get<FblObject>()->m_bottom;
	return {0, floor - (bottom ? bottom->Object().LocalPosition().y : 0) * m_defaultCharScaleInsidePanel};
}

void CharacterPanelUIViewSlot::UpdateCharacterPanelViewSlot(float dt) {
	if (!IsAnimating() || !m_character) return;
	m_share = std::min(m_share + dt / m_interpolationDuration, 1.0f);
	constexpr Vector2 small{m_defaultCharScaleInsidePanel, m_defaultCharScaleInsidePanel};
	SceneObject& person = m_character->Object();
	person.SetLocalPosition(m_from + (RestPlace() - m_from) * m_share);
	person.SetLocalScale({m_fromScale + (small - m_fromScale) * m_share, 1});
	person.SetLocalAngle(0);
}

void CharacterPanelUIViewSlot::Grow(bool isGrown) {
	float scale = m_defaultCharScaleInsidePanel + (isGrown ? 1.5f : 0);
	if (m_character && !IsAnimating()) m_character->Object().SetLocalScale({scale, scale, 1});
}

// ---- CharacterPanelUIView

void CharacterPanelUIView::InitCharacterPanelView(CharacterPanelUI& panel) {
	m_panel = &panel;
	for (auto* slot : Object().GetAllBelow<CharacterPanelUIViewSlot>()) m_slots.push_back(slot);
	onScrolled.push_back([this] { HideWhatIsOutside(); });
}

void CharacterPanelUIView::SetCharacters(const std::vector<Ref<FblCharacter>>& characters, bool isAtOnce) {
	for (size_t i = 0; i < m_slots.size(); i++)
		m_slots[i]->SetCharacter(i < characters.size() ? characters[i].Get() : nullptr, isAtOnce);
	if (auto* grid = Content() ? Content()->Object().Get<Grid>() : nullptr) grid->Arrange();
	HideWhatIsOutside();
}

void CharacterPanelUIView::HideWhatIsOutside() {
	auto* window = Object().Get<RectTransform>();
	for (CharacterPanelUIViewSlot* slot : m_slots) {
		if (!slot->Character()) continue;
		Vector2 at = Object().PointToLocal(slot->Object().Position().XY());
		float reach = slot->Object().Get<RectTransform>()->Size().y;
		Rect area = window->LocalRect();
		slot->Character()->Object().SetActive(at.y > area.y - reach && at.y < area.y + area.height + reach);
	}
}

CharacterPanelUIViewSlot* CharacterPanelUIView::SlotAt(Vector2 world) const {
	CharacterPanelUIViewSlot* nearest = nullptr;
	float least = 0;
	for (CharacterPanelUIViewSlot* slot : m_slots) {
		if (!slot->Character()) continue;
		float distance = Distance(slot->Object().Position().XY(), world);
		if (!nearest || distance < least) nearest = slot, least = distance;
	}
	return nearest;
}

void CharacterPanelUIView::Select(CharacterPanelUIViewSlot* slot) {
	if (m_selectedSlot) m_selectedSlot->Grow(false);
	m_selectedSlot = slot;
	if (slot) slot->Grow(true);
}

void CharacterPanelUIView::OnPointer(PointerData& data) {
	Vector2 finger = Camera::Main()->ScreenToWorld(data.position).XY();
	auto* window = Object().Get<RectTransform>();
	if (data.event == PointerEvent::Down) {
		m_panel->OnPointerDown(true);
		CharacterPanelUIViewSlot* slot = SlotAt(finger);
		auto* rect = slot ? slot->Object().Get<RectTransform>() : nullptr;
		if (rect && rect->LocalRect().Contains(slot->Object().PointToLocal(finger))) Select(slot);
	}
	if (data.event == PointerEvent::Up) {
		Select(nullptr);
		m_panel->OnPointerDown(false);
	}
	FblCharacter* pulled = m_selectedSlot ? m_selectedSlot->Character() : nullptr;
	bool isOutside = Object().PointToLocal(finger).x < window->LocalRect().x;
	if (data.event == PointerEvent::Drag && pulled && isOutside) {
		m_selectedSlot = nullptr;
		data.endDrag = true;
		return m_panel->TakeOut(*pulled, data.position);
	}
	if (ScrollView::Takes(data.event)) ScrollView::OnPointer(data);
}

// ---- CharacterPanelUI

void CharacterPanelUI::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_openPanelEv", m_openPanelEv), f("m_closePanelEv", m_closePanelEv);
	f("m_showPosition", m_showPosition), f("m_hidePosition", m_hidePosition);
}

void CharacterPanelUI::InitComponent() {
	m_view = Object().GetBelow<CharacterPanelUIView>();
	if (m_view) m_view->InitCharacterPanelView(*this);
}

void CharacterPanelUI::AfterInitComponent() {
	CharacterPool* pool = GameController() ? GameController()->m_characterPool.Get() : nullptr;
	if (!pool || !m_view) return;
	for (FblCharacter* character : pool->PlayableCharacters())
		if (character->CurrentScene != GameController()->GameSceneName()) m_characters.push_back(character);
	m_view->SetCharacters(m_characters, true);
	for (FblCharacter* character : m_characters) OnEnterCharPanel(*character);
	Show(false, false);
}

bool CharacterPanelUI::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	FblComponentActive::OnReceiveEvent(ev, scope);
	if (m_openPanelEv.Matches(ev, scope)) Show(true, true);
	if (m_closePanelEv.Matches(ev, scope)) Show(false, true);
	return false;
}

void CharacterPanelUI::Show(bool isShow, bool withAnim) {
	auto* rect = Object().Get<RectTransform>();
	m_isShow = isShow;
	m_tweenMove = nullptr;
	if (isShow) Object().SetActive(true);
	Vector2 from = isShow ? m_hidePosition : m_showPosition, to = isShow ? m_showPosition : m_hidePosition;
	if (!rect) return;
	if (!withAnim) {
		rect->SetAnchoredPosition(to);
		return Object().SetActive(isShow);
	}
	rect->SetAnchoredPosition(from);
	m_tweenMove = std::make_shared<InterpolationVec2>(Timing(0.2f, Easing::OutQuad), from, to, true);
	m_tweenMove->OnLerp([rect](Vector2 at) { rect->SetAnchoredPosition(at); });
}

void CharacterPanelUI::UpdateComponent(float dt) {
	if (m_tweenMove && !m_tweenMove->Run(dt)) {
		m_tweenMove = nullptr;
		if (!m_isShow) Object().SetActive(false);
	}
	if (m_view)
		for (CharacterPanelUIViewSlot* slot : m_view->Slots()) slot->UpdateCharacterPanelViewSlot(dt);
}

bool CharacterPanelUI::SlotViewIsAnimating() const {
	return m_view && std::ranges::any_of(m_view->Slots(), [](auto& slot) { return slot && slot->IsAnimating(); });
}

void CharacterPanelUI::OnPointerDown(bool isPointerDown) {
	if (GameController()) GameController()->GetUserInputController().SetUIPointerDown(isPointerDown);
}

// ---- In and out

void CharacterPanelUI::AddChar(FblCharacter& character) {
	if (std::ranges::find(m_characters, &character, &Ref<FblCharacter>::Get) != m_characters.end()) return;
	character.CharacterController().StandUp();
	OnEnterCharPanel(character);
	CharacterPanelUIViewSlot* neighbour = m_view ? m_view->SlotAt(character.Object().Position().XY()) : nullptr;
	auto at = m_characters.end();
	if (neighbour) at = std::ranges::find(m_characters, neighbour->Character(), &Ref<FblCharacter>::Get);
	if (at != m_characters.end()) ++at;
	m_characters.insert(at, &character);
	character.CurrentScene = "";
	if (m_view) m_view->SetCharacters(m_characters, !Object().IsActive());
}

void CharacterPanelUI::TakeOut(FblCharacter& character, Vector2 screenPos) {
	std::erase_if(m_characters, [&](auto& other) { return other.Get() == &character; });
	OnPointerDown(false);
	FblGameController& game = *GameController();
	character.Object().SetParent(game.DragLayer());
	character.Object().SetLocalScale({1, 1, 1});
	character.Object().SetPosition(game.m_mainCamera->ScreenToWorld(screenPos));
	character.CurrentScene = game.GameSceneName();
	OnExitCharPanel(character);
	m_view->SetCharacters(m_characters, false);
	game.GetUserInputController().ForceSetDrag(*character.Owner(), character.Owner()->Parts().TapArea(), screenPos);
}

// A thing in the hand holds others in turn.
void CharacterPanelUI::OnEnterCharPanel(FblCharacter& character) {
	character.ToggleCharacterDisabler(false, *this);
	character.Owner()->IsInCharPanel = true;
	character.Owner()->Parenting().TraverseChilds([](FblObject& held) {
		held.IsInCharPanel = true;
		for (auto* listener : held.ComponentSystem().GetComponents<IOnEnterCharPanel>()) listener->OnEnterCharPanel();
	});
}

void CharacterPanelUI::OnExitCharPanel(FblCharacter& character) {
	character.ToggleCharacterDisabler(true, *this);
	character.Owner()->IsInCharPanel = false;
	character.Owner()->Parenting().TraverseChilds([](FblObject& held) {
		held.IsInCharPanel = false;
		for (auto* listener : held.ComponentSystem().GetComponents<IOnExitCharPanel>()) listener->OnExitCharPanel();
	});
}

COMPONENT(CharacterPanelUI)
COMPONENT(CharacterPanelUIView)
COMPONENT(CharacterPanelUIViewSlot)

} // namespace Kestrane::Fablion
