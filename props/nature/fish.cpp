#include "engine/classes.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/drag_listeners.h"
#include "roleplay/interaction/water_area.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// Lives in deep water and takes its colour there.
class FblFish : public FblComponentActive, public IStartDragListener, public IMoveColliderTrigger, public ISwimmer {
public:
	void OnStartDrag() override {
		if (GameController()) GameController()->GetWaterSurfaceController().RemoveDeepWaterMaterial(*Owner());
	}

	void OnPlaceSubmit(const ColliderTriggerData& contact) override {
		FblUnmoveColliderPart* place = contact.collidedPart2;
		bool isWater = place && place->Object().name.find("DeepWaterPlaceColliderPart") != std::string::npos;
		if (!isWater || !GameController()) return;
		PlaySound("fish_to_water");
		Color32 color = place->GetUnmoveCollideableData()->m_waterColor;
		GameController()->GetWaterSurfaceController().AddDeepWaterMaterial(*Owner(), color);
	}
};

COMPONENT(FblFish)

} // namespace Kestrane::Fablion
