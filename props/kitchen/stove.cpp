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
		Owner()->Parenting().Loop([&](FblObject& held) {
			auto* pot = held.GetFblComponent<FblCookware>();
			if (pot && IsAt(held.RootTransform().Pos().x, knob)) pot->SetCanCook(knob.m_isOn);
		});
		return;
	}
}

bool FblStove::IsHotAt(float x) const {
	return std::ranges::any_of(m_switchButtons, [&](auto& knob) { return knob.m_isOn && IsAt(x, knob); });
}

bool FblStove::IsAt(float x, const SwitchButton& knob) {
	if (!knob.m_targetPlaceCollider) return false;
	Bounds burner = knob.m_targetPlaceCollider->GetCollider2D()->WorldBounds();
	return burner.Min().x < x && x < burner.Max().x;
}

void FblStove::ShowAtOnce(SwitchButton& knob) {
	ShowKnob(knob.m_switchButton, knob.m_isOn);
	if (knob.m_flames) knob.m_flames->SetActive(knob.m_isOn);
}

COMPONENT(FblStove)

} // namespace Kestrane::Fablion
