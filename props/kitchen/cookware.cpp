#include "props/kitchen/cookware.h"
#include "engine/classes.h"
#include "props/kitchen/grill.h"
#include "props/kitchen/stove.h"

namespace Kestrane::Fablion {

// The stove and the grill are as they were left; what was cooked is.
void FblCookware::OnStartGame() {
	FblObject* below = Owner()->Parenting().Parent();
	if (!below) return;
	if ((m_stove = below->GetFblComponent<FblStove>())) {
		m_stovePart = Owner()->Parenting().GetUnmoveColliderPart();
		SwitchButton* knob = m_stove->GetSwitchButton(m_stovePart);
		if (knob) knob->m_cookware = this;
		CheckIfCanCookOnStartOnly(!knob || knob->m_isOn);
	} else if (auto* grill = below->GetFblComponent<FblGrill>()) {
		CheckIfCanCookOnStartOnly(grill->CanCook());
	}
}

void FblCookware::OnPlaceSubmit(const ColliderTriggerData& data) {
	auto* stove = data.placeOwner.GetFblComponent<FblStove>();
	SwitchButton* knob = stove ? stove->GetSwitchButton(data.collidedPart2) : nullptr;
	if (!knob) return;
	m_stove = stove, m_stovePart = data.collidedPart2;
	knob->m_cookware = this;
	SetCanCook(knob->m_isOn);
}

void FblCookware::OnStartDrag() {
	if (SwitchButton* knob = m_stove ? m_stove->GetSwitchButton(m_stovePart) : nullptr) knob->m_cookware = nullptr;
	m_stove = nullptr, m_stovePart = nullptr;
	SetCanCook(false);
}

COMPONENT(FblCookware)

} // namespace Kestrane::Fablion
