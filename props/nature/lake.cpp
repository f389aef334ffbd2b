#include "engine/classes.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// What is too heavy to float splashes where it goes under.
class FblLake : public FblComponentActive, public ISurfaceColliderTrigger {
	Ref<FblSurfacePart> m_water;

public:
	void Authored(Fields& f) override { f("m_water", m_water); }
	void OnObjectLanded(IGravityable&) override {}
	void OnSelectedSurface(IGravityable& falling) override {
		if (m_water && !IsIn(*m_water, falling.Owner())) Start(Sink(falling.Owner()));
	}

private:
	static bool IsIn(const FblUnmoveColliderPart& part, const FblObject* thing) {
		return thing && thing->Parenting().GetUnmoveColliderPart() == &part;
	}
	Routine Sink(Ref<FblObject> thing) {
		FblUnmoveColliderPart& bed = *thing->Parenting().GetUnmoveColliderPart();
		float line = Collider2DExtensions::WorldTopBorder(*m_water->GetCollider2D());
		if (thing->WorldBottomPos().y < line) co_return; // it was under water before
		while (IsIn(bed, thing) && thing->WorldBottomPos().y > line) co_await NextStep();
		if (!IsIn(bed, thing)) co_return; // caught
		PlaySound(Constants::DefaultLandedWaterSound);
		Vector2 there = Object().PointToLocal({thing->RootTransform().X(), line});
		GameController()->m_particlePool->PlayParticle("WaterSplash", there, &Object(), false);
	}
};

COMPONENT(FblLake)

} // namespace Kestrane::Fablion
