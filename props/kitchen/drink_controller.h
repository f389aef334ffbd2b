#pragma once

#include "engine/ordered.h"
#include "roleplay/places/common_object_collisions.h"

namespace Kestrane::Fablion {

class FblCharacter;
class FblDrinkable;
class FblDrinkBase;

// Who pours into whom while things are carried about: machines into glasses and jugs, jugs into glasses, glasses into
// people. What pours and fills is told here; how, it knows itself (liquid.h).
class FblDrinkController : public IComponentController, public IDrinkContacts {
public:
	using Objects = std::vector<Ref<FblObject>>;

	void OnEnterMachineRefiller(FblObject& draggedObj, FblObject& refiller, bool isRefillingDrink) override;
	void OnExitMachineRefiller(FblObject& draggedObj, FblObject& refiller, bool isRefillingDrink) override;
	void OnObjectEndDrag(FblObject& releasedObj) override;

	void OnEnterPictherCollidedDrink(FblObject& pitcher, FblObject& drinkObj) override;
	void OnExitPictherCollidedDrink(FblObject& pitcher, FblObject& drinkObj) override;
	void StopFilling(FblDrinkBase& refiller);            // what it filled is full
	Objects GetPitcherPouringList(FblObject& obj) const; // what it pours into

	void OnStartDrink(FblObject& drinkObj, FblCharacter& character) override;
	void OnStopDrink(FblObject& drinkObj, FblCharacter& character) override;
	void OnDoneDrink(FblDrinkable& drinkable); // it's empty

private:
	static void SetRefill(FblObject& draggedObj, FblObject& refiller, bool isRefilling);

	// In the order in which they met. Of several machines, only the last one pours.
	OrderedMap<Ref<FblObject>, Objects> m_activeMachineRefiller, m_pitcherPouringList;
	OrderedMap<Ref<FblDrinkable>, std::vector<Ref<FblCharacter>>> m_drinkCharList;
};

} // namespace Kestrane::Fablion
