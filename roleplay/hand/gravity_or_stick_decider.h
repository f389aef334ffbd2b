#pragma once

#include "roleplay/ground/landing_spot.h"

namespace Kestrane::Fablion {

// Where a released object ends up: in a place that it touches, on a surface below, or in the front group.
class FblGravityOrStickDecider {
public:
	explicit FblGravityOrStickDecider(FblGameController& gameController);
	void Decide(FblObject& fblObject, const std::function<void()>& OnNoDestination, FblSurfacePart* onto = nullptr,
		Fall fall = Fall::Straight);
	void NoDestination(FblObject& fblObject, const std::function<void()>& OnNoDestination);

	void KeepInReach(FblObject& fblObject);

private:
	Ref<FblGameController> m_gameController;
};

} // namespace Kestrane::Fablion
