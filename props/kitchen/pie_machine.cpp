#include "engine/classes.h"
#include "engine/routines.h"
#include "props/home/door.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/interaction/gravity_controller.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Marks a fruit, and names its pie.
class FblPieMaterial : public FblComponentActive {
public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_piePath", m_piePath);
	}
	std::string m_piePath; // below "Prefabs/Objects/"
};

// A fruit flies in, the door shuts, and its pie comes out. The pie is there, hidden, from the start: whoever leaves
// finds it on the counter tomorrow.
class FblPieMachine : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
	Ref<FblDoor> m_doorController;
	Ref<FblPlaceColliderPart> m_hiddenSurface;
	Ref<FblSurfacePart> m_surface;
	Ref<FblObject> m_createdPie;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_doorController", m_doorController), f("m_hiddenSurface", m_hiddenSurface), f("m_surface", m_surface);
	}
	void OnStartGame() override {
		Owner()->Parenting().Loop([this](FblObject& child) {
			if (m_hiddenSurface && child.RootTransform().GetParent() == &m_hiddenSurface->Object()) PutOut(child);
		});
	}
	bool IsValidStickingObj(FblObject& fruit) override {
		return !m_createdPie && fruit.GetFblComponent<FblPieMaterial>();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* material = data.mover.GetFblComponent<FblPieMaterial>();
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!material || !mouth || !GameController()) return;
		m_createdPie = GameController()->m_runtimeObjectCreator->CloneFblObject(
			material->m_piePath, m_hiddenSurface, {}, false, false);
		if (!m_createdPie) return;
		data.mover.PuffInto.push_back(m_createdPie->Object().name);
		ShutDoor();
		PlaySound("garbage", true);
		GameController()->GetDestructionController().StickAndDestroy(
			*data.collidedPart1, *mouth, [machine = Ref(this)] {
				if (machine) machine->Start(machine->CreatePie());
			});
	}

private:
	void ShutDoor() {
		if (!m_doorController) return;
		auto& doors = m_doorController->m_doorDatas;
		if (!doors.empty() && doors[0].m_isOpen) m_doorController->CloseDoor(0);
		m_doorController->SetBusy(true);
	}
	Routine CreatePie() {
		co_await Seconds(1.2f);
		if (m_createdPie) {
			PutOut(*m_createdPie);
			PuffAt(*m_createdPie);
		}
		co_await Seconds(0.2f);
		if (m_doorController) m_doorController->SetBusy(false);
		m_createdPie = nullptr;
	}
	void PutOut(FblObject& pie) {
		if (m_surface) GameController()->GetGravityController().ForceAddToSurface(pie, *m_surface, "last", true);
	}
};

COMPONENT(FblPieMaterial)
COMPONENT(FblPieMachine)

} // namespace Kestrane::Fablion
