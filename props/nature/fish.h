#pragma once

#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/drag_listeners.h"

namespace Kestrane::Fablion {

// Lives in deep water and takes its colour there.
class FblFish : public FblComponentActive, public IStartDragListener, public IMoveColliderTrigger {
public:
	void OnStartDrag() override;
	void OnPlaceSubmit(const ColliderTriggerData& colliderData) override;
};

} // namespace Kestrane::Fablion
