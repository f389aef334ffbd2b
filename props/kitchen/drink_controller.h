#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Pairs drinks with the pitchers and refilling machines that they touch. Nothing pours yet.
class FblDrinkController : public IComponentController {
public:
	void OnEnterMachineRefiller(FblObject& /*draggedObj*/, FblObject& /*refiller*/, bool /*isRefillingDrink*/) {}
	void OnExitMachineRefiller(FblObject& /*draggedObj*/, FblObject& /*refiller*/, bool /*isRefillingDrink*/) {}
	void OnEnterPictherCollidedDrink(FblObject& /*pitcher*/, FblObject& /*drinkObj*/) {}
	void OnExitPictherCollidedDrink(FblObject& /*pitcher*/, FblObject& /*drinkObj*/) {}
	void OnObjectEndDrag(FblObject& /*releasedObj*/) {}
};

} // namespace Kestrane::Fablion
