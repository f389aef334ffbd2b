#pragma once

#include "props/kitchen/cooker.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A pot or pan: cooks what it holds while it stands on something hot.
class FblCookware : public FblCooker, public IStartDragListener, public IMoveColliderTrigger, public ILandedListener {
public:
	void OnStartGame() override;
	void OnPlaceSubmit(const ColliderTriggerData& data) override;
	void OnLanded(FblSurfacePart& surface) override;
	void OnStartDrag() override { SetCanCook(false); }
};

} // namespace Kestrane::Fablion
