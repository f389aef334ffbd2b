#pragma once

#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/landing_spot.h"
#include "roleplay/ground/layer_controller.h"

namespace Kestrane::Fablion {

// Vetoes of props: may I land on this surface; may this object land on one of mine?
class ISurfaceTargetChecker : public virtual IComponent {
public:
	virtual bool IsValidSurface(FblSurfacePart& surfacePart) = 0;
};
class IObjFallIntoSurfaceChecker : public virtual IComponent {
public:
	virtual bool IsValidFallingObj(FblObject& fallingObj) = 0;
};

// How an object comes down.
struct Descent {
	Vector2 outOfBgOffset = {};  // so far it was let go outside the location
	bool isSurfaceCheck = false; // the surface's place took it: it may rise into an opening
	bool isForceMode = false;    // whatever happens, the floor takes it
	Fall fall = Fall::Straight;
};

// Finds the surface that a released object lands on, and moves all that fall.
class FblGravityController : public IComponentController {
public:
	explicit FblGravityController(FblGameController& gameController);
	void RetainComponent(IComponent& item) override;
	void UpdateController(float dt) override;

	// Onto the first surface below, or onto the one that it was let go over.
	bool InitFall(FblObject& fallObj, Vector2 outOfBgOffset, bool isForceMode, FblSurfacePart* onto = nullptr,
		Fall fall = Fall::Straight);
	void OnFallDone(IGravityable& fallingObj, bool isCanceled);
	void OnObjectStartDrag(FblObject& draggedObj);
	void SinkIn(const FblObject& basket);                       // what lay on the one that was taken out
	FblSurfacePart* GetSurfacePart(const FblObject& obj) const; // that it lies on, or is falling onto
	void ForceAddToSurface(
		FblObject& obj, FblSurfacePart& part, int index = FblLayerController::InFront, bool isForceXCenter = true);
	bool IsValidSurface(FblObject& obj, FblSurfacePart* surfacePart, const Descent& how, Vector2& landedPos);
	Vector2 GetLandedPos(
		BoxCollider2D& surface, IGravityable& fallingObj, Vector2 outOfBgOffset, bool forceCenter) const;
	std::vector<BoxCollider2D*> GetGravitySurfaceCandidates(FblObject& obj, Vector2 outOfBgOffset);
	FblSurfacePart* GetGravityTargetSurface(
		FblObject& obj, const std::vector<BoxCollider2D*>& candidates, const Descent& how, LandingSpot& spot);

private:
	void SetFall(IGravityable& gravityable, FblSurfacePart& part, Vector2 targetPos, Vector2 outOfBGOffset);

	Ref<FblGameController> m_controller;
	OrderedMap<Ref<IGravityable>, Ref<FblSurfacePart>> m_gravityables; // what falls now, and onto what
	std::vector<Ref<IGravityable>> m_gravityablesDone;
	OrderedMap<Ref<FblObject>, std::vector<Ref<ISurfaceTargetChecker>>> m_surfaceChecker;
	OrderedMap<Ref<FblObject>, std::vector<Ref<IObjFallIntoSurfaceChecker>>> m_objFallIntoSurfaceChecker;
	int m_castLayer, m_ignoreCastLayer;
};

} // namespace Kestrane::Fablion
