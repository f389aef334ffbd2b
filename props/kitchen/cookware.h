#pragma once

#include "props/kitchen/cooker.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

class FblStove;

// A pot or pan: cooks what it holds while it stands on something hot.
class FblCookware : public FblCooker, public IStartDragListener, public IMoveColliderTrigger {
public:
	void OnStartGame() override;
	void OnPlaceSubmit(const ColliderTriggerData& data) override;
	void OnStartDrag() override;

private:
	Ref<FblStove> m_stove;
	Ref<FblUnmoveColliderPart> m_stovePart; // the burner
};

} // namespace Kestrane::Fablion
