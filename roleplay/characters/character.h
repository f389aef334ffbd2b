#pragma once

#include "engine/collide.h"
#include "roleplay/interaction/gravityable.h"

namespace Kestrane::Fablion {

// What the character does with its body. Sitting and standing are told apart, but not shown yet.
class FblCharacterGameController {
public:
	void SitPose() { m_isSitting = true; }
	void SitToStandPose() { m_isSitting = false; }
	void CheckSitToStandPose(const std::vector<Ref<Collider2D>>& subPartColList); // stands up unless one is a chair's
	bool IsSitting() const { return m_isSitting; }

private:
	bool m_isSitting = false;
};

class FblCharacter : public FblComponentActive, public IGravityTrigger, public ILandedListener {
public:
	void OnInitFall() override {}
	void OnLanded(FblSurfacePart&) override {}
	FblCharacterGameController& CharacterController() { return m_characterController; }

private:
	FblCharacterGameController m_characterController;
};

} // namespace Kestrane::Fablion
