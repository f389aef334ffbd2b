#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Rises to the ceiling as soon as nobody holds it, and stays there.
class FblBalloon : public FblComponentActive, public IUpdateableComponent, public IMoveColliderChecker {
	float m_speed = 0;

public:
	void UpdateComponent(float dt) override {
		float way = WayToCeiling();
		m_speed = way > 0 ? std::min(m_speed + 3 * dt, 2.5f) : 0;
		Rise(std::min(m_speed * dt, way));
		if (IsFree()) FloatApart(dt);
	}
	bool IsValidToCollide(FblPlaceColliderPart& place) override { // it lies on no table
		return !place.Object().name.ends_with(Constants::SurfaceColliderName);
	}
	void Settle() override { Rise(WayToCeiling()); } // where the child finds it tomorrow

private:
	bool IsFree() const { // held by nobody and nothing
		FblGameController* game = Owner() ? Owner()->GameController() : nullptr;
		return game && !Owner()->IsInAction && Owner()->Parenting().Parent() == game->GetLayerController().FrontGroup();
	}
	float WayToCeiling() const {
		PartData* parts = IsFree() ? Owner()->Parts().Data() : nullptr;
		if (!parts) return 0;
		float ceiling = Owner()->GameController()->GetMainCameraController().GetAreaHalfSize().y;
		return std::max(ceiling - parts->WorldTopBorder(), 0.0f);
	}
	// Two that have risen from one spot push each other aside, or the second would hide the first.
	void FloatApart(float dt) {
		FblObjectTransform& root = Owner()->RootTransform();
		Vector2 size = Owner()->Parts().Size();
		Owner()->Parenting().Parent()->Parenting().Loop([&](FblObject& other) {
			Vector2 way = root.Pos() - other.RootTransform().Pos();
			if (&other == Owner() || !other.GetFblComponent<FblBalloon>()) return;
			if (std::abs(way.x) > size.x * 0.8f || std::abs(way.y) > size.y / 2) return;
			bool isRight = way.x != 0 ? way.x > 0 : Object().SiblingIndex() > other.Object().SiblingIndex();
			root.SetX(root.X() + (isRight ? dt : -dt));
		});
		auto& view = Owner()->GameController()->GetMainCameraController();
		root.SetX(root.X() - view.GetOutOfBGOffset(Owner()->Parts().Data()).x);
	}
	void Rise(float way) {
		if (way > 0) Owner()->RootTransform().SetY(Owner()->RootTransform().Y() + way);
	}
};

COMPONENT(FblBalloon)

} // namespace Kestrane::Fablion
