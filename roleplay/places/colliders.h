#pragma once

// Objects meet through named boxes: what can be dragged into places has one that moves, what receives others has places
// and surfaces. The name of a part's object is its identity for the rules.

#include "engine/collide.h"
#include "roleplay/model/object.h"
#include "roleplay/places/collision_rules.h"

namespace Kestrane::Fablion {

class FblCollideable;
class FblCollisionController;
class FblMoveCollider;
class FblUnmoveCollider;
class FblMoveColliderPart;
class FblMoveColliderSubPart;
class FblUnmoveColliderPart;
class FblPlaceColliderPart;
class FblSurfacePart;

// What a place is for, its name says: "ChairPlaceColliderPart2".
bool IsSeat(const std::string& place);
bool IsBed(const std::string& place);
bool IsHand(const std::string& place);

// ---- The records that collider components hold of their parts

struct CollideableData {
	std::string ID;
	virtual ~CollideableData() = default;
	virtual void InitCollideableData(const std::string& id) { ID = id; }
};

struct MoveCollideableData : CollideableData {
	Ref<FblMoveColliderPart> m_moveColliderPart;
	std::vector<ObjectType> m_objectType;
	void List(Fields& f);
};

struct UnmoveCollideableData : CollideableData {
	bool m_isBottomScreenBorder = false;
	int m_maxFblObjectChild = 0;                            // 0: no limit
	bool m_makesRoom = false;                               // for one too many, what is there hops off
	std::vector<std::string> m_onlyAccepted, m_notAccepted; // words in the names of objects or their templates
	bool m_surfaceCenterLanded = false;
	float m_apart = 0.3f; // so far from each other's middle things lie on a board, while there is room
	Ref<FblUnmoveColliderPart> m_unmoveColliderPart;
	bool m_isWaterSurface = false;
	bool m_hasFront = false;    // a table's is broad, and so is water: what is let go there rises to the upper edge
	bool m_isForPeople = false; // a doorway, a ledge to climb on: they stand there, though it rises behind them
	bool m_isOuterSpace = false;
	Color32 m_waterColor;
	Color32 m_shadeColor{122, 67, 57, 255}; // under what stands there

	UnmoveCollideableData() = default;
	explicit UnmoveCollideableData(FblUnmoveColliderPart& part) : m_unmoveColliderPart(&part) {}
	UnmoveCollideableData(int maxFblObjectChild, FblUnmoveColliderPart& part)
		: m_maxFblObjectChild(maxFblObjectChild), m_unmoveColliderPart(&part) {}
	void List(Fields& f);
};

// ---- Parts: plain components on the objects with the boxes

class FblCollideablePart : public Component {
public:
	virtual void InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData);
	BoxCollider2D* GetCollider2D() const { return m_collider2D; }
	FblCollideable* GetFblCollideable() const { return m_fblCollideable; }

private:
	Ref<BoxCollider2D> m_collider2D;
	Ref<FblCollideable> m_fblCollideable;
};

class FblMoveColliderPart : public FblCollideablePart {
public:
	void Authored(Fields& f) override;
	void InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData) override;
	bool HearsTouches() const override { return true; }
	void TouchBegan(Collider2D& other) override;
	void TouchLasts(Collider2D& other) override { TouchBegan(other); }
	void TouchEnded(Collider2D& other) override;
	void SetTrigger(bool isTrigger);
	void SetEnable(bool isEnable);
	void OnSubPartColEnter(FblMoveColliderSubPart& subpart, Collider2D& otherArea);
	void OnSubPartColExit(FblMoveColliderSubPart& subpart, Collider2D& otherArea);

	FblMoveCollider* GetFblMoveCollider() const;
	MoveCollideableData* GetMoveCollideableData() const; // none before it's initialised
	OnCollideData CollideData(const FblUnmoveColliderPart& place) const;
	CollisionData* RuleFor(const FblUnmoveColliderPart& place) const; // none: they have nothing to do with each other
	std::vector<Ref<FblMoveColliderSubPart>> m_moveColliderSubPart;
};

// A smaller box inside a move part: a character's feet, a pen's tip.
class FblMoveColliderSubPart : public Component {
public:
	void InitFblMoveColliderSubPart(FblMoveColliderPart& colliderPart);
	bool HearsTouches() const override { return true; }
	void TouchBegan(Collider2D& other) override;
	void TouchEnded(Collider2D& other) override;
	BoxCollider2D* GetCollider2D() const { return m_collider2D; }
	FblMoveColliderPart* ColliderPart() const { return m_colliderPart; }
	bool IsFoot() const { return m_isFoot; }

private:
	bool m_isFoot = false; // "FootColArea"
	Ref<BoxCollider2D> m_collider2D;
	Ref<FblMoveColliderPart> m_colliderPart;
};

class FblUnmoveColliderPart : public FblCollideablePart {
public:
	void Authored(Fields& f) override;
	// What rests here is what the scene has below this part: nothing else knows. Those farthest away come first.
	std::vector<FblObject*> Held(const FblObject* exceptFor = nullptr) const;
	int FblObjectCount() const { return int(Held().size()); }
	// For another one, or for that one: who rests here already needs no more room.
	bool IsFblObjectChildFull(const FblObject* next = nullptr) const;
	FblUnmoveCollider* GetFblUnmoveCollider() const;
	UnmoveCollideableData* GetUnmoveCollideableData() const; // none before it's initialised
	FblObject* OwnerObject() const;                          // whose place or surface this is

	bool m_alwaysEnabled = false;
};

class FblPlaceColliderPart : public FblUnmoveColliderPart {
public:
	void Authored(Fields& f) override;
	void InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData) override;
	bool IsOverSurface() const { return m_isOverSurface; }
	bool IsGarbage() const { return m_isGarbage; }

	Ref<FblSurfacePart> m_surfacePart;  // of one over a surface: where what is dropped here lands
	bool m_isSurfaceColForChar = false; // one over a surface that characters may use, too

private:
	bool m_isOverSurface = false; // "...SurfaceCol"
	bool m_isGarbage = false;     // "GarbageColliderPart"
};

// ---- Components

class FblCollideable : public FblComponentActive {
public:
	void InitComponent() override;
	virtual void InitCollideable() {}
	FblGameController* Controller() const { return GameController(); }
};

class FblMoveCollider : public FblCollideable {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void InitCollideable() override;
	void OnDragCollided(FblMoveColliderPart& draggedObjColliderPart, Collider2D& otherObj);
	void OnDragExitCollided(FblMoveColliderPart& part, Collider2D& otherObj);
	void OnSubPartColEnter(FblMoveColliderSubPart& subpart, Collider2D& otherArea);
	void OnSubPartColExit(FblMoveColliderSubPart& subpart, Collider2D& otherArea);
	void SendEvent(CollisionData& colData, const OnCollideData& collisionData, const std::string& collisionType);
	bool IsAccessible() const { return IsActive(); }
	FblCollisionController* CollisionController() const; // none on the map and in the character creator
	CollisionData* FirstMatchingRule(const OnCollideData& collideData);
	bool HasType(ObjectType type) const; // by inheritance
	FblMoveColliderPart* Part() const { return m_moveCollideableData.m_moveColliderPart; }

	MoveCollideableData m_moveCollideableData;
	std::vector<CollisionData> m_collisionTriggers; // the rules: authored ones first, then those of the shared asset
};

FblMoveColliderPart* MovePartOf(const FblObject& thing); // that slides over places; none: nobody can carry it

class IUnmoveColliderDisabler : public virtual IComponent {};

class FblUnmoveCollider : public FblCollideable {
public:
	struct DisablerData {
		Ref<IUnmoveColliderDisabler> m_disabler;
		bool m_clearWhenStartDrag;
	};

	void Authored(Fields& f) override;
	void InitComponent() override;
	void InitCollideable() override;
	void AddDisabler(IUnmoveColliderDisabler& disabler, bool clearWhenStartDrag);
	void RemoveDisabler(IUnmoveColliderDisabler& disabler);
	void ClearAllDisabler() { m_disablers.clear(); }
	void ClearOnStartDrag();
	bool IsAccessible() const;
	UnmoveCollideableData* DataOf(const Collider2D& collider); // the entry whose part has this box, or none

	std::vector<UnmoveCollideableData> m_unmoveCollideableData; // one per part

private:
	std::vector<DisablerData> m_disablers;
};

class FblPlaceCollider : public FblUnmoveCollider {
public:
	void Authored(Fields& f) override;
	bool m_lowPriority = false; // taken only when nothing else is touched
};

// Blocks and frees all places of its object, and of what they hold, by events.
class FblUnmoveColliderDisabler : public FblComponentActive, public IUnmoveColliderDisabler {
public:
	void Authored(Fields& f) override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void SetDisable(bool isDisable);

private:
	std::vector<BaseReceiverEv> m_onDisable, m_onEnable;
};

// Blocks an object's places and surfaces, or frees them; and those of all that it holds.
void BlockPlaces(FblObject& object, IUnmoveColliderDisabler& disabler, bool isBlocked, bool clearWhenStartDrag = true);
void BlockHeldPlaces(FblObject& object, IUnmoveColliderDisabler& disabler, bool isBlocked);
// What is behind a door or under a lid: these places, and those of all that lies there.
void BlockBehind(FblUnmoveCollider& covered, IUnmoveColliderDisabler& disabler, bool isBlocked);

} // namespace Kestrane::Fablion
