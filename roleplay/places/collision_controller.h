#pragma once

#include "roleplay/places/best_place.h"

namespace Kestrane::Fablion {

class FblCollisionControllerCommonObj;

// A contact's moment, told to everybody; sticking components answer "_submit".
struct CollisionSenderEv : BaseSenderEv {
	OnCollideData m_data;
	CollisionSenderEv(const BaseSenderEv& other, OnCollideData data)
		: BaseSenderEv(other.m_eventId), m_data(std::move(data)) {}
};

// A contact between what is carried and a place.
struct ColliderTriggerData {
	FblObject& mover;
	FblObject& placeOwner;
	const std::string& place; // the name of the part: "OvenPlace"
	FblMoveColliderPart* collidedPart1;
	FblUnmoveColliderPart* collidedPart2;
	const FblCommonObjectCollisionDataChecker& checker;
	mutable Ref<FblSurfacePart> fallsOnto = {}; // for the place to say, of what is let go there: it falls on
	bool IsMover(ObjectType type) const;        // by inheritance
};

// Hooks for props, on both sides.
class IMoveColliderTrigger : public virtual IComponent {
public:
	virtual void OnDragged(const ColliderTriggerData&) {}     // carried onto the place
	virtual void OnExitPlace(const ColliderTriggerData&) {}   // carried off it, or taken out
	virtual void OnPlaceSubmit(const ColliderTriggerData&) {} // let go there
};
class IPlaceColliderTrigger : public virtual IComponent {
public:
	virtual void OnItemDragged(const ColliderTriggerData&) {}
	virtual void OnRemoveItem(const ColliderTriggerData&) {}
	virtual void OnSubmitItem(const ColliderTriggerData&) {}
};
class IMoveColliderChecker : public virtual IComponent { // on the dragged object: may this place take me?
public:
	virtual bool IsValidToCollide(FblPlaceColliderPart& placeColliderPart) = 0;
};
class IObjStickIntoPlaceColChecker : public virtual IComponent { // on the place's object: may this object come in?
public:
	virtual bool IsValidStickingObj(FblObject& fallingObj) = 0;
};
class IIgnoreTrash : public virtual IComponent {}; // never goes into the bin

// Which places the smaller boxes of the dragged object touch now.
class FblCollisionControllerSubPart {
public:
	using OnTouch = std::function<void(FblMoveColliderSubPart&, FblPlaceColliderPart&)>;
	void OnSubPartColEnter(FblMoveColliderSubPart& subpart, Collider2D& otherArea, const OnTouch& onEnter);
	void OnSubPartColExit(FblMoveColliderSubPart& subpart, Collider2D& otherArea, const OnTouch& onExit);
	void ClearSubPartCol() { m_subPartColList.Clear(); }
	OrderedMap<std::string, std::vector<Ref<Collider2D>>>& SubPartColList() { return m_subPartColList; }

private:
	OrderedMap<std::string, std::vector<Ref<Collider2D>>> m_subPartColList; // by the smaller box's name
};

// Decides which touches of the dragged object count, and gives it to the best place when it is let go.
class FblCollisionController : public IComponentController {
public:
	explicit FblCollisionController(FblGameController& gameController);
	~FblCollisionController() override;
	void RetainComponent(IComponent& comp) override;
	void AfterRetainedComponent(IComponent& comp) override;

	void OnObjectStartDrag(FblObject& draggedObj) { SetDraggedObj(&draggedObj); }
	// Gives what was let go to the best place that it touches. What that place sends on falls next, onto fallsOnto.
	bool IsCollisionSubmitted(Vector2 outOfBGOffset, FblObject& checkedObj, Ref<FblSurfacePart>& fallsOnto);
	void SetDraggedObj(FblObject* draggedObj);
	void ForceReleaseDraggedObj() { SetDraggedObj(nullptr); }
	void OnDragCollidedEnter(FblMoveColliderPart& part1, Collider2D& collider2);
	void OnDragCollidedExit(FblMoveColliderPart& part1, Collider2D& collider2);
	void OnSubPartColEnter(FblMoveColliderSubPart& subpart, Collider2D& otherArea);
	void OnSubPartColExit(FblMoveColliderSubPart& subpart, Collider2D& otherArea);

	void PutInto(FblPlaceColliderPart& place, FblObject& thing);    // as a finger does that lets go there
	void OnTaken(FblObject& obj, FblPlaceColliderPart& place);      // out of where it rested
	FblPlaceColliderPart* GetPlacePart(const FblObject& obj) const; // that it rests in
	Vector2 GetStickablePos(FblUnmoveColliderPart& parentArea) const;
	void OnAddNewFblObject(FblObject& obj);
	bool IsPlaceColliderPart(SceneObject& trans) const;

	FblObject* DraggedObj() const { return m_draggedObj; }
	FblCommonObjectCollisionDataChecker& CommonObjectColDataChecker() { return *m_commonObjectColDataChecker; }
	FblCollisionControllerSubPart& SubpartCollisionController() { return m_subpartCollisionController; }
	// For overlays and tests.
	const std::vector<DragCollisionWithOtherData>& Contacts() const { return m_draggedObjCollidedWith; }

private:
	using OnValid = std::function<bool(UnmoveCollideableData&, FblPlaceCollider&)>;
	void SetIsTrigger(bool isDraggingObj);
	void OnColPlacePartValidToDrag(Collider2D& collider2, const OnValid& onValid);
	bool ValidToStickObject(FblObject& placeOwner, FblObject& dragged);
	bool IsBottomInDistance(FblMoveColliderPart& part1, FblUnmoveColliderPart& part2, float distance) const;
	void AddCollidedWith(
		FblMoveColliderPart& part1, FblPlaceColliderPart& part2, bool isTriggerCol, float usingBottomDistance);
	void AddCandidate(FblMoveCollider& mover, FblUnmoveColliderPart& part);
	void TouchPlacesBelow(Vector2 finger);
	void TellExit(FblMoveColliderPart& part, FblPlaceColliderPart& place);
	Ref<FblSurfacePart> Submit(
		const DragCollisionWithOtherData& contact, CollisionData& rule, const OnCollideData& collideData);
	std::optional<DragCollisionWithOtherData> RemoveCollidedWith(FblMoveColliderPart& part1, Collider2D& collider2);

	Ref<FblGameController> m_gameController;
	Ref<FblObject> m_draggedObj;
	OrderedMap<Ref<FblObject>, std::vector<Ref<FblUnmoveColliderPart>>> m_allPlaceColliderParts;
	OrderedMap<Ref<FblMoveCollider>, std::vector<Ref<FblUnmoveColliderPart>>> m_fblPlaceColliderPartCandidates;
	std::vector<DragCollisionWithOtherData> m_draggedObjCollidedWith; // the current contacts
	OrderedMap<Ref<FblObject>, std::vector<Ref<IMoveColliderChecker>>> m_moveColliderChecker;
	OrderedMap<Ref<FblObject>, std::vector<Ref<IObjStickIntoPlaceColChecker>>> m_objStickIntoPlaceChecker;
	std::unique_ptr<FblCommonObjectCollisionDataChecker> m_commonObjectColDataChecker;
	std::unique_ptr<FblCollisionControllerCommonObj> m_commonObjCollisionController;
	FblCollisionControllerSubPart m_subpartCollisionController;
};

} // namespace Kestrane::Fablion
