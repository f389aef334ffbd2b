#include "engine/classes.h"
#include "props/home/door.h"
#include "roleplay/interaction/gravity_controller.h"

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
		if (!m_gate || m_gate->m_doorDatas[0].m_isOpen) return true;
		return IsOverRoof(thing) || LooksOverGate(thing);
	}

private:
	bool IsOverRoof(const FblObject& thing) const { return m_roof && thing.WorldBottomPos().y > m_roof->Position().y; }
	bool LooksOverGate(const FblObject& thing) const {
		constexpr float forFinger = 0.3f;
		auto* leaf = m_gate->m_doorDatas[0].m_doorOpenTapAreas[0]->Object().Get<BoxCollider2D>();
		return thing.Parts().Size().y > leaf->size.y + forFinger;
	}
};

COMPONENT(FblStable)

} // namespace Kestrane::Fablion
