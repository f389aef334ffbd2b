#pragma once

#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

// What the chair and the tube have in common: they hold one person, and let nobody in or out while they run.
class CharacterMachine : public FblComponentActive,
						 public IPlaceColliderTrigger,
						 public IUserInputTap,
						 public IUnmoveColliderDisabler {
public:
	void InitComponent() override { ToggleObjectCollider(true); }
	void OnStartGame() override;
	void OnSubmitItem(const ColliderTriggerData& data) override;
	void OnRemoveItem(const ColliderTriggerData& data) override;
	void OnTap(Collider2D&) override;

protected:
	virtual void Run() = 0; // a tap started it; ends with Finish
	void Finish();
	void ToggleObjectCollider(bool isOpen);
	void SetFree(bool isFree); // the person inside

	Ref<FblCharacter> m_currentCharacter;
	bool m_isBusy = false;
};

} // namespace Kestrane::Fablion
