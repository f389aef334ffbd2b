#pragma once

#include "engine/clock.h"
#include "props/travel/construction_booth.h"
#include "roleplay/characters/character.h"
#include "roleplay/interaction/collision_controller.h"

namespace Kestrane::Fablion {

// What the building site's vehicles share: they come and go through the booth's barrier, and who sits in them looks
// ahead.
class ConstructionVehicle : public FblSimpleTask, public IUpdateableComponent, public IPlaceColliderTrigger {
public:
	void Authored(Fields& f) override {
		FblSimpleTask::Authored(f);
		f("m_defaultPos", m_defaultPos);
	}
	void OnStartGame() override { // the last visit may have ended while it was on its way
		Owner()->RootTransform().SetLocalPos(m_defaultPos);
	}
	void OnStartTask() override {
		IsBusy = true;
		Start(Work());
	}
	void UpdateComponent(float) override {
		if (FblCharacter* rider = Rider(); rider && !rider->Owner()->IsInAction) Turn(*rider, FacingLeft);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (auto* rider = data.mover.GetFblComponent<FblCharacter>()) Turn(*rider, false);
	}

protected:
	virtual Routine Work() = 0;

	FblCharacter* Rider() const {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (auto* rider = held->GetFblComponent<FblCharacter>()) return rider;
		return nullptr;
	}

	// ---- Steps of the work

	Wait Play(const std::string& tween) {
		FblTween& tweener = Owner()->Tweener();
		tweener.PlayTween(tween);
		return Until([&tweener, tween] { return !tweener.IsTweenPlaying(tween); });
	}
	void StartEngine(const SfxData& sound) {
		Owner()->Tweener().PlayTween("tw_idle");
		PlaySounds({sound}, true);
	}
	Routine DriveIn() {
		co_await Play("tw_in");
		co_await BarrierOpen();
		co_await Play("tw_inpos");
		if (auto* booth = Booth()) booth->CloseBarrier(*this);
	}
	Routine DriveOut() {
		co_await BarrierOpen();
		co_await Play("tw_outpos");
		if (auto* booth = Booth()) booth->CloseBarrier(*this);
		Owner()->Tweener().StopTween("tw_idle");
		co_await Play("tw_reset");
		FacingLeft = false;
		IsBusy = false;
		if (TaskController) TaskController->OnTaskDoneCheck(*this);
	}

	bool FacingLeft = false;

private:
	Vector2 m_defaultPos;

	FblConstructionBoothController* Booth() const {
		return dynamic_cast<FblConstructionBoothController*>(TaskController.Get());
	}
	Wait BarrierOpen() {
		auto* booth = Booth();
		if (booth) booth->OpenBarrier(*this);
		return Until([booth] { return !booth || booth->IsBarrierOpen(); });
	}
	static void Turn(FblCharacter& rider, bool isLeft) {
		FblObjectTransform& root = rider.Owner()->RootTransform();
		Vector2 scale = root.LocalScale();
		if ((scale.x < 0) != isLeft) root.SetLocalScale({-scale.x, scale.y});
	}
};

} // namespace Kestrane::Fablion
