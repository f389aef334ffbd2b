#include "app/ui_button.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/gameplay_ui.h"

namespace Kestrane::Fablion {

void FblUIButton::Authored(Fields& f) {
	f("m_targetObject", m_targetObject), f("m_activeIndicator", m_activeIndicator);
	f("m_useTapAnimation", m_useTapAnimation), f("m_decreaseScaleBy", m_decreaseScaleBy);
	f("m_onSelectedEventTrigger", m_onSelectedEventTrigger), f("m_onSelectedSound", m_onSelectedSound);
}

void FblUIButton::InitComponent() {
	if (!m_targetObject) m_targetObject = &Object();
	m_defaultScale = m_targetObject->LocalScale().XY();
}

// Drags go to the list that it lies in.
bool FblUIButton::Takes(PointerEvent event) const {
	return event == PointerEvent::Down || event == PointerEvent::Up || event == PointerEvent::Click;
}

void FblUIButton::OnPointer(PointerData& data) {
	if (data.event == PointerEvent::Up) return Release(); // also when it was switched off meanwhile
	if (!IsActive()) return;
	if (data.event == PointerEvent::Down) Hold();
	else Click();
}

static void TellInterface(FblGameController* location, bool isPressed) {
	if (location && location->m_gameplayUI) location->m_gameplayUI->OnButtonPressed(isPressed);
}

void FblUIButton::Hold() {
	m_isHeld = true;
	TellInterface(GameController(), true);
	Squeeze(m_defaultScale - m_decreaseScaleBy);
}

void FblUIButton::Release() {
	if (!std::exchange(m_isHeld, false)) return;
	TellInterface(GameController(), false);
	Squeeze(m_defaultScale);
}

void FblUIButton::Squeeze(Vector2 to) {
	if (!m_useTapAnimation || !m_targetObject) return;
	Restart(m_squeezing, Glide(m_targetObject->LocalScale().XY(), to, 0.1f, [this](Vector2 scale) {
		if (m_targetObject) m_targetObject->SetLocalScale({scale, m_targetObject->LocalScale().z});
	}));
}

void FblUIButton::Click() {
	PlaySounds({m_onSelectedSound});
	if (m_buttonGroup) m_buttonGroup->SetSelected(*this);
	else Selected(true);
	BroadcastButtonEvent();
}

bool FblUIButton::ShowsSelection() const {
	auto* pictures = Object().Get<Button>();
	return m_activeIndicator || (pictures && pictures->selected);
}

void FblUIButton::Selected(bool flag) {
	if (m_activeIndicator) m_activeIndicator->SetActive(flag);
	if (auto* pictures = Object().Get<Button>()) pictures->isSelected = flag;
}

COMPONENT(FblUIButton)

// ---- Groups

void FblUIButtonGroup::Authored(Fields& f) {
	f("m_activeButton", m_activeButton), f("m_onActiveEvent", m_onActiveEvent);
}

void FblUIButtonGroup::InitComponent() {
	for (FblUIButton* button : Object().GetAllBelow<FblUIButton>(Search::ActiveOnly)) button->AddGroup(*this);
	if (m_activeButton) m_activeButton->Selected(true);
}

bool FblUIButtonGroup::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	if (!FirstMatch(m_onActiveEvent, ev, scope)) return false;
	BroadcastButtonEvent();
	return true;
}

void FblUIButtonGroup::SetSelected(FblUIButton& button) {
	if (!button.ShowsSelection()) return;
	if (m_activeButton) m_activeButton->Selected(false);
	m_activeButton = &button;
	button.Selected(true);
}

void FblUIButtonGroup::BroadcastButtonEvent() {
	if (m_activeButton) m_activeButton->BroadcastButtonEvent();
}

COMPONENT(FblUIButtonGroup)

} // namespace Kestrane::Fablion
