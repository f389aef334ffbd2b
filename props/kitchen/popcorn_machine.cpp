#include "engine/classes.h"
#include "engine/routines.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/interaction/gravity_controller.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Corn flies in, and what pops out lands in the bucket that stands there, or on the machine's counter. As in the pie
// machine, it lies hidden in it from the start.
class FblPopcornMachine : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
	std::string m_resultPath; // below "Prefabs/Objects/"
	Ref<FblPlaceColliderPart> m_hiddenSurface;
	Ref<FblSurfacePart> m_defaultSurface;
	Ref<FblObject> m_createdCorn;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_resultPath", m_resultPath), f("m_hiddenSurface", m_hiddenSurface), f("m_defaultSurface", m_defaultSurface);
	}
	void OnStartGame() override {
		for (FblObject* held : std::vector(Owner()->Parenting().Childs()))
			if (held && m_hiddenSurface && held->RootTransform().GetParent() == &m_hiddenSurface->Object())
				PutOut(*held);
	}
	bool IsValidStickingObj(FblObject&) override { return !m_createdCorn; }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!mouth || !m_hiddenSurface || !GameController()) return;
		m_createdCorn =
			GameController()->m_runtimeObjectCreator->CloneFblObject(m_resultPath, m_hiddenSurface, {}, false, false);
		PlaySound("garbage", true);
		GameController()->GetDestructionController().StickAndDestroy(
			*data.collidedPart1, *mouth, [machine = Ref(this)] {
				if (machine) machine->Pop();
			});
	}

private:
	void Pop() {
		PlaySound("heavy_machine", true);
		Owner()->Tweener().PlayOrGoOn("tw_machineActive", [machine = Ref(this)] {
			if (machine) machine->Start(machine->CreatePopcorn());
		});
	}
	Routine CreatePopcorn() {
		co_await NextStep();
		if (m_createdCorn) {
			PutOut(*m_createdCorn);
			PuffAt(*m_createdCorn);
		}
		m_createdCorn = nullptr;
		co_await Seconds(1);
		if (!m_createdCorn) StopSound("heavy_machine", true);
	}

	// Into the bucket that came last; without one, onto the counter.
	FblSurfacePart* DropSurface() const {
		FblSurfacePart* surface = m_defaultSurface;
		for (FblObject* held : Owner()->Parenting().Childs()) {
			bool isOnCounter =
				held && m_defaultSurface && held->RootTransform().GetParent() == &m_defaultSurface->Object();
			auto* inside = isOnCounter ? held->GetFblComponent<FblSurface>() : nullptr;
			for (auto& data : inside ? inside->m_unmoveCollideableData : std::vector<UnmoveCollideableData>())
				if (auto* part = dynamic_cast<FblSurfacePart*>(data.m_unmoveColliderPart.Get())) surface = part;
		}
		return surface;
	}
	void PutOut(FblObject& popcorn) {
		if (FblSurfacePart* surface = DropSurface())
			GameController()->GetGravityController().ForceAddToSurface(popcorn, *surface, "last", true);
	}
};

COMPONENT(FblPopcornMachine)

} // namespace Kestrane::Fablion
