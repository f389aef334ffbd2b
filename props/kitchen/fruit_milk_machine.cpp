#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "props/constants.h"
#include "props/kitchen/food_marks.h"
#include "props/kitchen/milk_machine.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

struct JuiceData {
	std::string m_fruitID, m_prefabPath; // below "Prefabs/Objects/"
	void List(Fields& f) { f("m_fruitID", m_fruitID), f("m_prefabPath", m_prefabPath); }
};

// Swallows a fruit, and gives a bottle of its milk. The bottle is there, hidden, as soon as the fruit flies: whoever
// leaves meanwhile finds it tomorrow.
class ZorurMilkMachine : public FblMilkBottleMachine,
						 public IPlaceColliderTrigger,
						 public IObjStickIntoPlaceColChecker {
	std::vector<JuiceData> m_juiceData;
	Ref<FblUnmoveColliderPart> m_spawnArea;

public:
	void Authored(Fields& f) override {
		FblMilkBottleMachine::Authored(f);
		f("m_juiceData", m_juiceData), f("m_spawnArea", m_spawnArea);
	}
	bool IsValidStickingObj(FblObject& object) override { return !IsPouring && object.GetFblComponent<FblFruit>(); }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* fruit = data.mover.GetFblComponent<FblFruit>();
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!fruit || !mouth || !data.place.starts_with(Constants::ColliderMilkBottleMachinePart)) return;
		Ref<FblObject> bottle = CreateFor(*fruit);
		PlaySound(Constants::DefaultEatSound, true);
		GameController()->GetDestructionController().StickAndDestroy(
			*data.collidedPart1, *mouth, [machine = Ref(this), bottle] {
				if (machine && bottle) machine->Start(machine->SpawnJuice(bottle));
			});
	}

private:
	FblObject* CreateFor(const FblFruit& fruit) {
		auto* juice = LineFor(m_juiceData, &JuiceData::m_fruitID, fruit.m_fruitID);
		FblObject* bottle = juice ? GameController()->m_runtimeObjectCreator->CloneFblObject(
										juice->m_prefabPath, m_spawnArea, {0, 0.6f}, false, false)
								  : nullptr;
		if (!bottle) return nullptr;
		if (auto* drink = bottle->GetFblComponent<FblDrinkable>()) drink->SetTextureColor(fruit.GetColor());
		bottle->Object().SetActive(false);
		return bottle;
	}
	Routine SpawnJuice(Ref<FblObject> bottle) {
		co_await Seconds(0.1f);
		if (!bottle) co_return;
		bottle->Object().SetActive(true);
		PuffAt(*bottle);
		MakeRoomFor(*bottle, *m_spawnArea);
		m_attachedGlass = bottle->GetFblComponent<FblDrinkable>();
		SetCanPour(false);
	}
};

COMPONENT(ZorurMilkMachine)

} // namespace Kestrane::Fablion
