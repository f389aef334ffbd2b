#include "engine/classes.h"
#include "roleplay/ground/surface.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Falls over, away from whatever is moved against it.
class FblSkittle : public FblComponentActive, public IPlaceColliderTrigger {
	std::string m_fallSfx;

public:
	void Authored(Fields& f) override { f("m_fallSfx", m_fallSfx); }

	void OnItemDragged(const ColliderTriggerData& data) override {
		bool isSettingUp = data.mover.GetFblComponent<FblSkittle>(); // the next one beside it
		if (isSettingUp || !IsStanding()) return;
		bool isHitFromLeft = data.mover.RootTransform().Pos().x < Owner()->RootTransform().Pos().x;
		Owner()->Tweener().PlayTween(isHitFromLeft ? "tw_fall_right" : "tw_fall_left");
		PlaySound(m_fallSfx, true);
	}

private:
	bool IsStanding() const {
		SceneObject* parts = Owner()->Parts().Trans();
		return parts && std::abs(std::remainder(parts->LocalAngle(), 360)) < 45 &&
			dynamic_cast<FblSurfacePart*>(Owner()->Parenting().GetUnmoveColliderPart());
	}
};

COMPONENT(FblSkittle)

} // namespace Kestrane::Fablion
