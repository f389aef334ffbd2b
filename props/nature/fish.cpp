#include "props/nature/fish.h"
#include "engine/classes.h"
#include "roleplay/interaction/water_area.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

void FblFish::OnStartDrag() {
	if (GameController()) GameController()->GetWaterSurfaceController().RemoveDeepWaterMaterial(*Owner());
}

void FblFish::OnPlaceSubmit(const ColliderTriggerData& colliderData) {
	FblUnmoveColliderPart* place = colliderData.collidedPart2;
	bool isWater = place && place->Object().name.find("DeepWaterPlaceColliderPart") != std::string::npos;
	if (!isWater || !GameController()) return;
	PlaySound("fish_to_water");
	Color32 color = place->GetUnmoveCollideableData()->m_waterColor;
	GameController()->GetWaterSurfaceController().AddDeepWaterMaterial(*Owner(), color);
}

COMPONENT(FblFish)

} // namespace Kestrane::Fablion
