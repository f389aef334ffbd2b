#pragma once

#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

class FblCharacter;

// What props say they are, so that they are found here.
class ITrashBin : public virtual IComponent {
public:
	virtual void OnTrashed() = 0; // what was thrown in is gone
};
class IPen : public virtual IComponent {
public:
	virtual void OnTouchInk(FblPlaceColliderPart& well) = 0; // with its tip
	virtual void OnLeaveInk(FblPlaceColliderPart& well) = 0;
	virtual void ChangeColor(Color newColor) = 0; // not every pen takes it
};
class IInk : public virtual IComponent {
public:
	virtual void OnDip(FblObject& pen, FblPlaceColliderPart& well) = 0;
};

// What the hand does with drinks.
class IDrinkContacts {
public:
	virtual ~IDrinkContacts() = default;
	virtual void OnStartDrink(FblObject& drinkObj, FblCharacter& character) = 0; // at the mouth
	virtual void OnStopDrink(FblObject& drinkObj, FblCharacter& character) = 0;
	virtual void OnEnterMachineRefiller(FblObject& draggedObj, FblObject& refiller, bool isRefillingDrink) = 0;
	virtual void OnExitMachineRefiller(FblObject& draggedObj, FblObject& refiller, bool isRefillingDrink) = 0;
	virtual void OnEnterPictherCollidedDrink(FblObject& pitcher, FblObject& drinkObj) = 0;
	virtual void OnExitPictherCollidedDrink(FblObject& pitcher, FblObject& drinkObj) = 0;
	virtual void OnObjectEndDrag(FblObject& releasedObj) = 0;
};

// Contacts that mean the same wherever they happen: a drink at a refiller, anything at the bin, a foot on a chair. All
// others go to the hooks of the two objects.
class FblCollisionControllerCommonObj {
public:
	FblCollisionControllerCommonObj(FblGameController& gameController, FblCommonObjectCollisionDataChecker& checker);
	void OnColDrag(FblMoveColliderPart& collidedPart1, FblUnmoveColliderPart& collidedPart2);
	void OnColDragExit(FblMoveColliderPart& collidedPart1, FblUnmoveColliderPart& collidedPart2);
	// Where the place sends it on to, if it does.
	Ref<FblSurfacePart> OnColSubmit(FblMoveColliderPart& collidedPart1, FblPlaceColliderPart& collidedPart2);
	void OnSubPartEnter(FblMoveColliderSubPart& subpart, FblPlaceColliderPart& collidedPart2);
	void OnSubPartExit(FblMoveColliderSubPart& subpart, FblPlaceColliderPart& collidedPart2);
	bool IsChar(FblMoveColliderPart& collidedPart1) const;

private:
	using MoverHook = void (IMoveColliderTrigger::*)(const ColliderTriggerData&);
	using PlaceHook = void (IPlaceColliderTrigger::*)(const ColliderTriggerData&);
	Ref<FblSurfacePart> CallHooks(
		FblMoveColliderPart& part1, FblUnmoveColliderPart& part2, MoverHook ofMover, PlaceHook ofPlace);
	bool Is(FblMoveColliderPart& part, ObjectType type) const;
	Ref<FblGameController> m_gameController;
	FblCommonObjectCollisionDataChecker& m_checker; // of the collision controller that owns this
};

} // namespace Kestrane::Fablion
