#include "engine/classes.h"
#include "props/home/door.h"

namespace Kestrane::Fablion {

// Cows and horses look over its gate. What is lower would vanish behind that, so it falls before it while it's shut.
class FblStable : public FblComponentActive, public IObjFallIntoSurfaceChecker {
	Ref<FblDoor> m_gate;
	Ref<SceneObject> m_roof; // takes everything

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_gate", m_gate), f("m_roof", m_roof);
	}

	bool IsValidFallingObj(FblObject& thing) override {
		bool isOverRoof = m_roof && thing.WorldBottomPos().y > m_roof->Position().y;
		return isOverRoof || !m_gate || std::ranges::none_of(m_gate->m_doorDatas, [&](auto& leaf) {
			return leaf.WouldHide(thing, thing.WorldBottomPos().x);
		});
	}
};

COMPONENT(FblStable)

} // namespace Kestrane::Fablion
