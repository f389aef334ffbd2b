#include "props/home/safe_box.h"
#include "engine/classes.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

void FblSafeBox::Authored(Fields& f) {
	f("m_isOpen", m_isOpen), f("m_tapOpen", m_tapOpen), f("m_tapClose", m_tapClose), f("m_coverArea", m_coverArea);
	f("m_particleOnOpen", m_particleOnOpen), f("m_openSfx", m_openSfx), f("m_closeSfx", m_closeSfx);
	f("m_hideCoverAreaWhenClose", m_hideCoverAreaWhenClose);
}

void FblSafeBox::OnTap(Collider2D& pressed) {
	if (m_isBusy || !IsOf(pressed, m_isOpen ? m_tapClose : m_tapOpen)) return;
	ToggleLid(!m_isOpen || !MayBeShutIn(*Owner()));
}

bool FblSafeBox::IsValidFallingObj(FblObject& fallingObj) {
	if (!m_coverArea) return true; // no lid shuts over it
	if (!MayBeShutIn(fallingObj)) return false;
	auto* box = fallingObj.GetFblComponent<FblSafeBox>();
	if (box && box->m_coverArea) return false; // a letter opens, too, but holds nothing
	auto* mover = fallingObj.GetFblComponent<FblMoveCollider>();
	return !mover || std::ranges::count(mover->m_moveCollideableData.m_objectType, ObjectType::Chair) == 0;
}

void FblSafeBox::SetOpen(bool isOpen) {
	if (isOpen != m_isOpen) ToggleLid(isOpen);
}

void FblSafeBox::ToggleLid(bool isOpen) {
	m_isBusy = true;
	m_isOpen = isOpen;
	PlaySound(isOpen ? m_openSfx : m_closeSfx);
	SetReach();
	if (m_particleOnOpen && isOpen) m_particleOnOpen->Play();
	else if (m_particleOnOpen) m_particleOnOpen->Stop();
	Owner()->Tweener().PlayOrGoOn(isOpen ? "tw_open" : "tw_close", [this] { m_isBusy = false; });
}

void FblSafeBox::ShowAtOnce() {
	if (!m_tapOpen) return; // no lid: what opens and shuts there is a door, and knows how it was left
	SetReach();
	Owner()->Tweener().ShowEnd(m_isOpen ? "tw_open" : "tw_close");
	if (m_isOpen) Owner()->Parts().ReInit(); // the open lid counts, too
}

void FblSafeBox::SetReach() {
	if (m_hideCoverAreaWhenClose && m_coverArea) BlockBehind(*m_coverArea, *this, !m_isOpen);
	ShowLid();
}

void FblSafeBox::ShowLid() {
	if (m_tapOpen) m_tapOpen->Object().SetActive(!m_isOpen);
	if (m_tapClose) m_tapClose->Object().SetActive(m_isOpen);
	if (!m_hideCoverAreaWhenClose || !m_coverArea) return;
	for (auto& place : m_coverArea->m_unmoveCollideableData)
		if (place.m_unmoveColliderPart) place.m_unmoveColliderPart->Object().SetActive(m_isOpen);
}

COMPONENT(FblSafeBox)

} // namespace Kestrane::Fablion
