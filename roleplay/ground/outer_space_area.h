#pragma once

#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// What rests in an outer-space place drifts there.
class FblOuterSpaceAreaController : public IComponentController {
public:
	explicit FblOuterSpaceAreaController(FblGameController& gameController);
	void OnStartGame() override;
	void OnStickDone(FblObject& obj);
	void RemoveFromSpace(FblObject& obj);

private:
	static constexpr int m_floatingMin = 1700, m_floatingMax = 2300, m_floatingSpeedMin = 1300,
						 m_floatingSpeedMax = 1900;
	Ref<FblGameController> m_gameController;
};

} // namespace Kestrane::Fablion
