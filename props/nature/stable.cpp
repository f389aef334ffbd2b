#include "engine/classes.h"
#include "props/home/door.h"

namespace Kestrane::Fablion {

// Cows and horses look over its gate. What is lower would vanish behind that, so it falls in front of it while it's
// shut.
class FblStable : public FblComponentActive, public IHider {
	Ref<FblDoor> m_gate;

public:
	void Authored(Fields& f) override { f("m_gate", m_gate); }

	bool WouldHide(const FblObject& thing, float x, const FblUnmoveColliderPart& there) const override {
		bool isAbove = !m_gate || there.Object().Position().y > m_gate->Object().Position().y; // the roof, a cow's back
		if (isAbove) return false;
		return std::ranges::any_of(m_gate->m_doorDatas, [&](auto& leaf) { return leaf.WouldHide(thing, x); });
	}
};

COMPONENT(FblStable)

} // namespace Kestrane::Fablion
