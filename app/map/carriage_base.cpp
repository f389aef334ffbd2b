#include "app/map/route_base.h"
#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Tollmarrow::FablionWorld {

// A carriage turns by its own two tweens, and only to the left and to the right.
class CarriageBase : public RoadUser {
protected:
	void DirectTo(Vector2 way) override {
		auto& tweener = Object().Get<Kestrane::Fablion::FblObject>()->Tweener();
		const char *left = "tw_rotateleft", *right = "tw_rotateRight";
		tweener.StopTween(way.x > 0 ? left : right);
		tweener.PlayTween(way.x > 0 ? right : left);
	}
};
COMPONENT(CarriageBase)

} // namespace Tollmarrow::FablionWorld
