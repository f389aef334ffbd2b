#include "roleplay/characters/character_panel.h"
#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

void CharacterPanelUI::Authored(Fields& f) {
	f("m_openPanelEv", m_openPanelEv), f("m_closePanelEv", m_closePanelEv);
	f("m_showPosition", m_showPosition), f("m_hidePosition", m_hidePosition);
}

void CharacterPanelUI::InitComponent() {
	m_view = Object().GetBelow<CharacterPanelUIView>();
	if (m_view && GameController())
		m_view->InitCharacterPanelView(*this, GameController()->AllCharactersInScene().size());
	Show(false, false);
}

// Those who live in another location wait here, too. Left alone, they are at home again on the next visit there.
void CharacterPanelUI::AfterInitComponent() {
	CharacterPool* pool = GameController() ? GameController()->m_characterPool.Get() : nullptr;
	if (!pool || !m_view) return;
	std::vector<Ref<FblCharacter>> waiting = pool->PlayableCharacters();
	std::erase_if(waiting, [&](auto& one) { return one->CurrentScene == GameController()->GameSceneName(); });
	m_view->AfterInitComponent(waiting);
}

void CharacterPanelUI::OnStartGame() {
	for (FblCharacter* character : Characters()) OnEnterCharPanel(*character);
}

// ---- It opens and closes

bool CharacterPanelUI::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	if (m_openPanelEv.Matches(ev, scope)) Show(true, true);
	if (m_closePanelEv.Matches(ev, scope)) Show(false, true);
	return false;
}

void CharacterPanelUI::Show(bool isShow, bool withAnim) {
	auto* rect = Object().Get<RectTransform>();
	m_isShow = isShow;
	m_tweenMove = nullptr;
	if (!rect) return;
	if (isShow) Object().SetActive(true);
	FitDropPlace();
	Vector2 from = isShow ? m_hidePosition : m_showPosition, to = isShow ? m_showPosition : m_hidePosition;
	rect->SetAnchoredPosition(withAnim ? from : to);
	if (!withAnim) return Object().SetActive(isShow);
	m_tweenMove = std::make_shared<InterpolationVec2>(Timing(0.2f, Easing::OutQuad), from, to, true);
	m_tweenMove->OnLerp([rect](Vector2 at) { rect->SetAnchoredPosition(at); });
}

// The panel is as high as the screen.
void CharacterPanelUI::FitDropPlace() {
	auto* place = Object().GetBelow<FblPlaceColliderPart>();
	if (place) place->Object().Get<BoxCollider2D>()->size = Object().Get<RectTransform>()->Size();
}

static bool IsInASleepingBag(const FblObject& object) {
	auto* person = object.GetFblComponent<FblCharacter>();
	return person && person->View() && person->View()->IsOnSleepingBag();
}

// Only people go in, and not in their sleeping bags: anything else would lie behind it, unseen.
bool CharacterPanelUI::IsInTheWay() const {
	if (!m_isShow || !GameController()) return false;
	auto& finger = GameController()->GetUserInputController();
	FblObject* held = finger.GetCurrentActive();
	if (!held || !held->IsInAction || (IsPerson(held) && !IsInASleepingBag(*held))) return false;
	Vector2 point = GameController()->m_mainCamera->ScreenToWorld(finger.LastPos()).XY();
	return Object().Get<RectTransform>()->LocalRect().Contains(Object().PointToLocal(point));
}

void CharacterPanelUI::UpdateComponent(float dt) {
	if (IsInTheWay()) Show(false, true);
	if (m_tweenMove && !m_tweenMove->Run(dt)) {
		m_tweenMove = nullptr;
		Object().SetActive(m_isShow);
	}
	if (m_view) m_view->UpdateCharacterPanelView(dt);
}

void CharacterPanelUI::OnPointerDown(bool isPointerDown) {
	if (GameController()) GameController()->GetUserInputController().SetUIPointerDown(isPointerDown);
}

// ---- In and out

void CharacterPanelUI::OnSubmitItem(const ColliderTriggerData& data) {
	if (auto* character = data.mover.GetFblComponent<FblCharacter>()) AddChar(*character);
}

void CharacterPanelUI::AddChar(FblCharacter& character) {
	if (!m_view || character.Owner()->IsInCharPanel) return;
	LetPeopleOff(*character.Owner());
	OnEnterCharPanel(character);
	character.CharacterController().StandUp();
	m_view->OnAttachChar(character);
	character.CurrentScene = "";
}

void CharacterPanelUI::OnDetachChar(FblCharacter& character, Vector2 screenPos) {
	FblGameController& game = *GameController();
	FblObject& person = *character.Owner();
	OnPointerDown(false);
	person.RootTransform().SetPos(game.m_mainCamera->ScreenToWorld(screenPos).XY());
	character.CurrentScene = game.GameSceneName();
	OnExitCharPanel(character);
	game.GetUserInputController().ForceSetDrag(person, person.Parts().TapArea(), screenPos);
}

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

// Opens or closes it. Whoever is let go on the button goes in.
class PeopleButton : public FblComponentActive, public IPlaceColliderTrigger {
	void OnSubmitItem(const ColliderTriggerData& data) override {
		CharacterPanelUI& panel = *GameController()->CharacterPanel();
		if (!panel.IsShow()) panel.Show(true, true);
		panel.OnSubmitItem(data);
	}
};
COMPONENT(PeopleButton)

} // namespace Kestrane::Fablion
