#pragma once

#include "roleplay/interaction/common_object_collisions.h"

namespace Kestrane::Fablion {

class FblCharacter;

// Pairs drinks with the people who drink them, and with the pitchers and refilling machines that they touch. Nothing
// pours yet.
class FblDrinkController : public IComponentController, public IDrinkContacts {
public:
	void OnStartDrink(FblObject& drinkObj, FblCharacter& character) override;
	void OnStopDrink(FblObject& drinkObj, FblCharacter& character) override;
	void OnEnterMachineRefiller(
		FblObject& /*draggedObj*/, FblObject& /*refiller*/, bool /*isRefillingDrink*/) override {}
	void OnExitMachineRefiller(FblObject& /*draggedObj*/, FblObject& /*refiller*/, bool /*isRefillingDrink*/) override {
	}
	void OnEnterPictherCollidedDrink(FblObject& /*pitcher*/, FblObject& /*drinkObj*/) override {}
	void OnExitPictherCollidedDrink(FblObject& /*pitcher*/, FblObject& /*drinkObj*/) override {}
	void OnObjectEndDrag(FblObject& /*releasedObj*/) override {}
};

} // namespace Kestrane::Fablion
