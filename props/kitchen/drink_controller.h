#pragma once

#include "roleplay/interaction/common_object_collisions.h"

namespace Kestrane::Fablion {

// Pairs drinks with the pitchers and refilling machines that they touch. Nothing pours yet.
class FblDrinkController : public IComponentController, public IDrinkContacts {
public:
	void OnEnterMachineRefiller(
		FblObject& /*draggedObj*/, FblObject& /*refiller*/, bool /*isRefillingDrink*/) override {}
	void OnExitMachineRefiller(FblObject& /*draggedObj*/, FblObject& /*refiller*/, bool /*isRefillingDrink*/) override {
	}
	void OnEnterPictherCollidedDrink(FblObject& /*pitcher*/, FblObject& /*drinkObj*/) override {}
	void OnExitPictherCollidedDrink(FblObject& /*pitcher*/, FblObject& /*drinkObj*/) override {}
	void OnObjectEndDrag(FblObject& /*releasedObj*/) override {}
};

} // namespace Kestrane::Fablion
