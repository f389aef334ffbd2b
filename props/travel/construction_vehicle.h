#pragma once

#include "props/travel/construction_booth.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// What the building site's vehicles share: they come and go through the booth's barrier. Who sits in them looks ahead,
// and gets off at the gate: beyond it nobody would be found.
class ConstructionVehicle : public FblSimpleTask, public IUpdateableComponent, public IPlaceColliderTrigger {
public:
	void OnStartTask() override {
		IsBusy = m_takesRiders = true;
		Start(Work());
	}
	void UpdateComponent(float) override {
		FblCharacter* rider = Rider();
		if (!rider || rider->Owner()->IsInAction) return;
		Turn(*rider, FacingLeft && m_takesRiders);
		if (!m_takesRiders) LetFall(*rider->Owner());
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (auto* rider = data.mover.GetFblComponent<FblCharacter>()) Turn(*rider, false);
	}

protected:
	virtual Routine Work() = 0;
	virtual std::string WayHome() const { return "tw_reset"; } // out of the picture

	FblCharacter* Rider() const {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (auto* rider = held->GetFblComponent<FblCharacter>()) return rider;
		return nullptr;
	}

	// ---- Steps of the work

	Routine VehicleIn() {
		co_await Drive("tw_in");
		co_await BarrierOpen();
		co_await Drive("tw_inpos");
		if (auto* booth = Booth()) booth->CloseBarrier(*this);
	}
	Routine VehicleOut() {
		co_await BarrierOpen();
		co_await Drive("tw_outpos");
		m_takesRiders = false;
		if (auto* booth = Booth()) booth->CloseBarrier(*this);
		Owner()->Tweener().StopTween("tw_idle");
		StopWheels();
		co_await Way(WayHome());
		FacingLeft = false;
		IsBusy = false;
		if (TaskController) TaskController->OnTaskDoneCheck(*this);
	}

	Wait Drive(const std::string& way) {
		Owner()->Tweener().PlayTween("tw_wheel"); // goes on until it stands
		return Way(way);
	}
	void StopWheels() { Owner()->Tweener().StopTween("tw_wheel"); }

	bool FacingLeft = false;

private:
	bool m_takesRiders = false;

	FblConstructionBoothController* Booth() const {
		return dynamic_cast<FblConstructionBoothController*>(TaskController.Get());
	}
	Wait BarrierOpen() {
		StopWheels();
		auto* booth = Booth();
		if (!booth) return NextStep();
		booth->OpenBarrier(*this);
		bool isOpen = booth->IsBarrierOpen(); // and may shut behind another one before the next step
		return Until([booth, isOpen] { return isOpen || booth->IsBarrierOpen(); });
	}
	static void Turn(FblCharacter& rider, bool isLeft) {
		FblObjectTransform& root = rider.Owner()->RootTransform();
		Vector2 scale = root.LocalScale();
		if ((scale.x < 0) != isLeft) root.SetLocalScale({-scale.x, scale.y});
	}
};

} // namespace Kestrane::Fablion
