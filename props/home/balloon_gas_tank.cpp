#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A flat balloon, with the one that it becomes hidden in it.
class FblInflatableBallon : public FblComponentActive {
	Ref<SceneObject> m_ballonParent; // inactive: the blown up one waits below it

public:
	void Authored(Fields& f) override { f("m_ballonParent", m_ballonParent); }

	bool Inflate() {
		FblObject* balloon = m_ballonParent ? m_ballonParent->GetBelow<FblObject>() : nullptr;
		if (!balloon) return false;
		LetGo(*balloon);
		balloon->RootTransform().SetLocalScale({1, 1}); // on the nozzle they grow
		Owner()->PuffInto.push_back(balloon->Object().name);
		GameController()->GetDestructionController().ToTrash(*Owner());
		PuffAt(*balloon);
		return true;
	}
};

// Blows up the balloon on its nozzle.
class FblBallonGasTank : public FblComponentActive, public IObjStickIntoPlaceColChecker, public IUserInputTap {
	bool m_isInflating = false;

public:
	void Saved(Fields& f) override { f.Flag("m_isInflating", m_isInflating); }
	bool IsValidStickingObj(FblObject& object) override { return object.GetFblComponent<FblInflatableBallon>(); }

	// Perhaps the child left while it was blown up.
	void OnStartGame() override {
		bool wasInflating = std::exchange(m_isInflating, false);
		if (auto* balloon = wasInflating ? Balloon() : nullptr) balloon->Inflate();
		Owner()->Tweener().ShowEnd("tw_reset");
	}

	void OnTap(Collider2D&) override {
		PlaySound("button_switch");
		Ref<FblInflatableBallon> balloon = Balloon();
		if (!balloon) return;
		PlaySound("spray", true);
		if (Owner()->Tweener().IsTweenPlaying("tw_inflate")) return;
		m_isInflating = true;
		bool wasHeld = Hold(*balloon, true);
		Owner()->Tweener().PlayOrGoOn("tw_inflate", [this, balloon, wasHeld] {
			m_isInflating = false;
			if (balloon) Hold(*balloon, wasHeld);
			if (balloon) balloon->Inflate();
			Owner()->Tweener().PlayTween("tw_reset");
		});
	}

private:
	FblInflatableBallon* Balloon() const {
		FblInflatableBallon* found = nullptr;
		Owner()->Parenting().Loop([&](FblObject& child) {
			if (!found) found = child.GetFblComponent<FblInflatableBallon>();
		});
		return found;
	}

	// Nobody pulls it off the nozzle meanwhile. True when it was held before.
	static bool Hold(FblInflatableBallon& balloon, bool isHeld) {
		auto* draggable = balloon.Owner()->GetFblComponent<FblDraggable>();
		if (!draggable) return false;
		bool wasHeld = !draggable->IsActive();
		draggable->SetIsActive(!isHeld);
		return wasHeld;
	}
};

COMPONENT(FblInflatableBallon)
COMPONENT(FblBallonGasTank)

} // namespace Kestrane::Fablion
