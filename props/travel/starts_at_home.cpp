#include "engine/classes.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Whatever drives or flies about is back at its place on the next visit, also when this one ends on the way.
class StartsAtHome : public FblComponentActive {
	Vector2 m_home;

public:
	void InitComponent() override { m_home = Object().LocalPosition().XY(); }
	void Saved(Fields& f) override { f("m_home", m_home); }
	void OnLoaded() override {
		Object().SetLocalPosition({m_home, Object().LocalPosition().z});
		Object().SetLocalAngle(0);
	}
};

COMPONENT(StartsAtHome)

} // namespace Kestrane::Fablion
