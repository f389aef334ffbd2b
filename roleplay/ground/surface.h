#pragma once

#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

class IGravityable;

// Told to the object that owns a surface.
class ISurfaceColliderTrigger : public virtual IComponent {
public:
	virtual void OnSelectedSurface(IGravityable& fallingObj) = 0; // before it moves
	virtual void OnObjectLanded(IGravityable& landed) = 0;
	virtual bool NeedsAll() const { return false; } // that lies there, to make something of it: nothing hops off
};
class ISurfaceColliderRemoved : public virtual IComponent {
public:
	virtual void OnObjectRemoved(IGravityable* removedObj) = 0; // none: the object has no gravity
};

// A cupboard's doors: would this object vanish behind them, there or in what stands there?
class IHider : public virtual IComponent {
public:
	virtual bool WouldHide(const FblObject& obj, float x, const FblUnmoveColliderPart& there) const = 0;
	static bool IsInFrontOf(const FblUnmoveColliderPart& there, const FblObject& obj, float x) {
		auto* hider = there.Object().GetAbove<IHider>();
		return hider && hider->WouldHide(obj, x, there);
	}
};

// A floor, a table top, the water of a pool: things come to rest on its parts.
class FblSurface : public FblUnmoveCollider {};

class FblSurfacePart : public FblUnmoveColliderPart {
public:
	void InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData) override;
	bool IsFloor() const { return GetUnmoveCollideableData()->m_isBottomScreenBorder; }
	bool IsBoard() const { return GetCollider2D()->size.y < 0.2f; } // a shelf's, say: all lies on its upper edge
	bool HasPlaceOver() const; // a basket's opening, or the air over a table: what is held there lands on this
	bool CarriesPeople() const;
	bool IsMadeForPeople() const;
	bool NeedsAll() const; // that lies there

private:
	bool IsTakenChair() const;
	bool RisesAround() const;
};

} // namespace Kestrane::Fablion
