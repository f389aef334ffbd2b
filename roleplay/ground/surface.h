#pragma once

#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

class IGravityable;

// Told to the object that owns a surface.
class ISurfaceColliderTrigger : public virtual IComponent {
public:
	virtual void OnSelectedSurface(IGravityable& fallingObj) = 0; // before it moves
	virtual void OnObjectLanded(IGravityable& landed) = 0;
};
class ISurfaceColliderRemoved : public virtual IComponent {
public:
	virtual void OnObjectRemoved(IGravityable* removedObj) = 0; // none: the object has no gravity
};

// A floor, a table top, the water of a pool: things come to rest on its parts.
class FblSurface : public FblUnmoveCollider {};

class FblSurfacePart : public FblUnmoveColliderPart {
public:
	void InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData) override;
	bool CarriesPeople() const;

private:
	bool IsTakenChair() const;
	bool IsMadeForPeople() const;
	bool RisesAround() const;
};

} // namespace Kestrane::Fablion
