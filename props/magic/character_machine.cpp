#include "props/magic/character_machine.h"

namespace Kestrane::Fablion {

void CharacterMachine::OnStartGame() {
	m_currentCharacter = Object().GetBelow<FblCharacter>();
	Owner()->Tweener().ShowEnd("tw_off");
}

void CharacterMachine::OnSubmitItem(const ColliderTriggerData& data) {
	m_currentCharacter = data.mover.GetFblComponent<FblCharacter>();
}

void CharacterMachine::OnRemoveItem(const ColliderTriggerData& data) {
	if (data.mover.GetFblComponent<FblCharacter>()) m_currentCharacter = nullptr;
}

void CharacterMachine::OnTap(Collider2D&) {
	if (m_isBusy) return;
	m_isBusy = true;
	ToggleObjectCollider(false);
	SetFree(false);
	Run();
}

void CharacterMachine::Finish() {
	SetFree(true);
	ToggleObjectCollider(true);
	m_isBusy = false;
}

void CharacterMachine::ToggleObjectCollider(bool isOpen) { BlockPlaces(*Owner(), *this, !isOpen); }

void CharacterMachine::SetFree(bool isFree) {
	if (m_currentCharacter) m_currentCharacter->SetFree(isFree, *this);
}

} // namespace Kestrane::Fablion
