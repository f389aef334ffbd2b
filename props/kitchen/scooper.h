#pragma once

#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Small things that a tool picks up.
class FblScoopable : public FblComponentActive {
public:
	void Scoop(FblSurfacePart& scoopSurface);
	void Attach(FblPlaceColliderPart& place); // between tweezers
};

// Picks up what it is carried over.
class FblScooper : public FblComponentActive, public IMoveColliderTrigger, public IObjFallIntoSurfaceChecker {
public:
	void Authored(Fields& f) override;
	void OnDragged(const ColliderTriggerData& data) override;
	bool IsValidFallingObj(FblObject&) override { return m_scoopSurface && !m_scoopSurface->IsFblObjectChildFull(); }

protected:
	Ref<FblSurfacePart> m_scoopSurface;
};

} // namespace Kestrane::Fablion
