#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/strokes.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Each time that the shears come they cut some of it. At last a fleece lies there, and the sheep stands in its skin
// until the next visit.
class FblWool : public RubbedByStrokes {
	Ref<SpriteRenderer> m_woolly, m_shorn; // pictures of the whole animal
	Ref<SceneObject> m_fleece;             // a template

public:
	FblWool() : RubbedByStrokes(3) {}
	void Authored(Fields& f) override {
		RubbedByStrokes::Authored(f);
		f("m_woolly", m_woolly), f("m_shorn", m_shorn), f("m_fleece", m_fleece);
	}

	void Shear() {
		if (!TakeStroke([this] { LeaveFleece(); })) return;
		PlaySound("scissors", true);
		GameController()->m_particlePool->PlayParticle("HairEffect", Owner());
	}

private:
	void Show(float progress) override {
		if (m_woolly) m_woolly->color.a = 1 - progress;
		if (m_shorn) m_shorn->color.a = progress > 0 ? 1 : 0;
	}
	void LeaveFleece() {
		GameController()->m_runtimeObjectCreator->CreatePendingFblObject(m_fleece,
			Owner()->Parenting().GetUnmoveColliderPart(), Owner()->RootTransform().LocalPos(), "", true, true);
	}
};

class FblShears : public FblComponentActive, public IMoveColliderTrigger {
public:
	void OnDragged(const ColliderTriggerData& contact) override {
		if (auto* wool = contact.placeOwner.GetFblComponent<FblWool>()) wool->Shear();
	}
};

COMPONENT(FblWool)
COMPONENT(FblShears)

} // namespace Kestrane::Fablion
