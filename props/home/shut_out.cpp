#include "engine/classes.h"
#include "props/home/door.h"
#include "roleplay/interaction/gravity_controller.h"

namespace Kestrane::Fablion {

// What would vanish behind a shut door or gate falls before it. Cows and horses look over a gate.
class FblShutOut : public FblComponentActive, public IObjFallIntoSurfaceChecker {
	Ref<FblDoor> m_doors;
	Ref<SceneObject> m_roof; // takes everything

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_doors", m_doors), f("m_roof", m_roof);
	}

	bool IsValidFallingObj(FblObject& thing) override {
		bool isOverRoof = m_roof && thing.WorldBottomPos().y > m_roof->Position().y;
		return isOverRoof || !m_doors || std::ranges::none_of(m_doors->m_doorDatas, [&](auto& door) {
			return !door.m_isOpen && Hides(door, thing);
		});
	}

private:
	static bool Hides(const DoorData& door, const FblObject& thing) {
		constexpr float forFinger = 0.3f;
		Bounds leaf = door.m_doorOpenTapAreas[0]->Object().Get<BoxCollider2D>()->WorldBounds();
		float x = thing.WorldBottomPos().x;
		return x > leaf.Min().x && x < leaf.Max().x && thing.Parts().Size().y < leaf.size.y + forFinger;
	}
};

COMPONENT(FblShutOut)

} // namespace Kestrane::Fablion
