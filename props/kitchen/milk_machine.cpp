#include "props/kitchen/milk_machine.h"
#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

void FblMilkBottleMachine::Authored(Fields& f) {
	f("m_milkColor", m_milkColor), f("m_spawnButton", m_spawnButton), f("m_fillingDuration", m_fillingDuration);
	f("m_tapSfx", m_tapSfx), f("m_pourSfx", m_pourSfx), f("m_drinkID", m_drinkID);
}

void FblMilkBottleMachine::OnStartGame() { m_attachedGlass = Object().GetBelow<FblDrinkable>(); }

void FblMilkBottleMachine::OnLoaded() {
	if (m_canPour) PlayIdle(false);
	else StopIdle();
}

// ---- From the kettle

void FblMilkBottleMachine::FillMilk() {
	m_isFilling = true;
	if (!m_timer) m_timer.emplace(m_fillingDuration);
}

void FblMilkBottleMachine::UpdateComponent(float dt) {
	constexpr float haste = 2; // half of that time is enough
	if (!m_canPour && m_isFilling && m_timer && !m_timer->UpdateTimer(dt * haste)) OnMilkFull();
}

void FblMilkBottleMachine::OnMilkFull() {
	m_isFilling = false;
	m_timer.reset();
	SetCanPour(true);
}

void FblMilkBottleMachine::SetCanPour(bool canPour) {
	m_canPour = canPour;
	if (canPour) PlayIdle(true);
	else StopIdle();
}

void FblMilkBottleMachine::PlayIdle(bool isHeard) {
	if (isHeard && !Owner()->Tweener().IsTweenPlaying(m_tweenIdle)) PlaySound("machine_on", true);
	Owner()->Tweener().PlayExistingTween({m_tweenIdle});
}

void FblMilkBottleMachine::StopIdle() {
	Owner()->Tweener().StopTween(m_tweenIdle);
	Owner()->Tweener().PlayExistingTween({m_tweenStopIdle});
}

// ---- Into the glass

void FblMilkBottleMachine::OnObjectLanded(IGravityable& landed) {
	if (auto* glass = landed.Owner()->GetFblComponent<FblDrinkable>())
		m_attachedGlass = glass; // not the kettle on its lid
}

void FblMilkBottleMachine::OnObjectRemoved(IGravityable* removed) {
	if (!m_attachedGlass || !removed || removed->Owner() != m_attachedGlass->Owner()) return;
	m_attachedGlass->OnGlassFull = nullptr;
	m_attachedGlass = nullptr;
	IsPouring = false;
}

void FblMilkBottleMachine::OnTap(Collider2D& pressed) {
	if (IsOf(pressed, m_spawnButton) && m_canPour) StartPouring();
}

void FblMilkBottleMachine::StartPouring() {
	if (!m_attachedGlass || m_attachedGlass->IsFull()) return;
	SetCanPour(false);
	IsPouring = true;
	PlaySounds({m_tapSfx, m_pourSfx}, true);
	m_attachedGlass->SetDragActive(false);
	m_attachedGlass->SetRefilling(true, m_milkColor, nullptr, m_drinkID);
	m_attachedGlass->OnGlassFull = [machine = Ref(this), glass = m_attachedGlass] {
		if (glass) glass->SetDragActive(true);
		if (machine) machine->OnDoneFillEmptyGlass();
	};
}

// The next one needs a glass that is put there anew.
void FblMilkBottleMachine::OnDoneFillEmptyGlass() {
	StopSound(m_pourSfx.m_sfxName, true);
	m_timer.reset();
	m_attachedGlass = nullptr;
	IsPouring = false;
}

COMPONENT(FblMilkBottleMachine)

} // namespace Kestrane::Fablion
