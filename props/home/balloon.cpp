#include "engine/classes.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/layer_controller.h"
#include "roleplay/interaction/main_camera.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// Rises to the ceiling as soon as nobody holds it, and stays there.
class FblBalloon : public FblComponentActive, public IUpdateableComponent, public IMoveColliderChecker {
	float m_speed = 0;

public:
	void UpdateComponent(float dt) override {
		float way = WayToCeiling();
		m_speed = way > 0 ? std::min(m_speed + 3 * dt, 2.5f) : 0;
		if (way > 0) Rise(std::min(m_speed * dt, way));
	}
	bool IsValidToCollide(FblPlaceColliderPart& place) override { // it lies on no table
		return !place.Object().name.ends_with(Constants::SurfaceColliderName);
	}
	void Settle() override { Rise(WayToCeiling()); } // where the child finds it tomorrow

private:
	float WayToCeiling() const {
		FblGameController* game = Owner() ? Owner()->GameController() : nullptr;
		PartData* parts = game && !Owner()->IsInAction ? Owner()->Parts().Data() : nullptr;
		if (!parts || Owner()->Parenting().Parent() != game->GetLayerController().FrontGroup()) return 0;
		return std::max(game->GetMainCameraController().GetAreaHalfSize().y - parts->WorldTopBorder(), 0.0f);
	}
	void Rise(float way) {
		if (way > 0) Owner()->RootTransform().SetY(Owner()->RootTransform().Y() + way);
	}
};

COMPONENT(FblBalloon)

} // namespace Kestrane::Fablion
