#pragma once

#include "roleplay/interaction/colliders.h"

namespace Kestrane::Fablion {

// Lets objects drift that were stuck into an outer-space place.
class FblOuterSpaceAreaController : public IComponentController {
public:
	explicit FblOuterSpaceAreaController(FblGameController& gameController);
	void AfterRetainedComponent(IComponent& comp) override;
	void OnStartGame() override;
	void AddToSpace(FblObject& obj, FblPlaceColliderPart& placePart);
	void OnStickDone(FblObject& obj);
	void OnObjectStartDrag(FblObject& obj) { RemoveFromSpace(obj); }
	void RemoveFromSpace(FblObject& obj);

private:
	static constexpr int m_floatingMin = 1700, m_floatingMax = 2300, m_floatingSpeedMin = 1300,
						 m_floatingSpeedMax = 1900;
	Ref<FblGameController> m_gameController;
	OrderedMap<Ref<FblObject>, Ref<FblPlaceColliderPart>> m_placeMapping;
};

} // namespace Kestrane::Fablion
