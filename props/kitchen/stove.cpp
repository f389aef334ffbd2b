#include "props/kitchen/stove.h"
#include "engine/classes.h"
#include "props/kitchen/knob.h"

namespace Kestrane::Fablion {

void SwitchButton::List(Fields& f) {
	f("m_switchButton", m_switchButton), f("m_targetPlaceCollider", m_targetPlaceCollider);
	f("m_flames", m_flames), f("m_isOn", m_isOn);
}

void FblStove::Authored(Fields& f) { f("m_switchButtons", m_switchButtons), f("m_tapSound", m_tapSound); }

void FblStove::InitComponent() {
	for (SwitchButton& knob : m_switchButtons) ShowAtOnce(knob);
}

void FblStove::Saved(Fields& f) {
	m_switchButtonsState.clear();
	for (SwitchButton& knob : m_switchButtons) m_switchButtonsState.push_back(knob.m_isOn);
	f("m_switchButtonsState", m_switchButtonsState);
}

void FblStove::OnLoaded() {
	for (size_t i = 0; i < std::min(m_switchButtons.size(), m_switchButtonsState.size()); i++) {
		m_switchButtons[i].m_isOn = m_switchButtonsState[i] == 1;
		ShowAtOnce(m_switchButtons[i]);
	}
}

void FblStove::OnTap(Collider2D& pressed) {
	for (SwitchButton& knob : m_switchButtons) {
		if (!IsOf(pressed, knob.m_switchButton)) continue;
		PlaySounds({m_tapSound});
		knob.m_isOn = !knob.m_isOn;
		if (knob.m_isOn) PlaySound("fire_start");
		if (knob.m_flames) knob.m_flames->SetActive(knob.m_isOn);
		TurnKnob(knob.m_switchButton, knob.m_isOn);
		if (knob.m_cookware) knob.m_cookware->SetCanCook(knob.m_isOn);
		return;
	}
}

SwitchButton* FblStove::GetSwitchButton(const FblUnmoveColliderPart* place) {
	auto knob =
		std::ranges::find(m_switchButtons, place, [](SwitchButton& k) { return k.m_targetPlaceCollider.Get(); });
	return place && knob != m_switchButtons.end() ? &*knob : nullptr;
}

void FblStove::ShowAtOnce(SwitchButton& knob) {
	ShowKnob(knob.m_switchButton, knob.m_isOn);
	if (knob.m_flames) knob.m_flames->SetActive(knob.m_isOn);
}

COMPONENT(FblStove)

} // namespace Kestrane::Fablion
