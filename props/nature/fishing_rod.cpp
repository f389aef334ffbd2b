#include "engine/classes.h"
#include "engine/random.h"
#include "props/nature/fish.h"
#include "props/nature/fishing.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Something bites after a while, and tugs until a tap pulls it out. When it's taken off the line, the rod is cast anew.
class FblFishingRod : public FblComponentActive,
					  public IUpdateableComponent,
					  public IUserInputTap,
					  public IPlaceColliderTrigger {
	static constexpr const char *m_refreshTween = "tw_refresh", *m_pulledTween = "tw_pulled",
								*m_beginGrabTween = "tw_begin_grab", *m_beginPullTween = "tw_begin_pull";
	Ref<FblFishingPond> m_currentPond;
	Ref<SceneObject> m_anchor;                 // the tip of the rod
	Ref<SceneObject> m_line, m_hook;           // the line's upper and lower end
	Ref<SceneObject> m_caughtArea, m_hookArea; // places that hang on the lower end
	Ref<FblObject> m_currentCaught, m_currentHook;
	bool m_canTap = false;          // something bites
	bool m_caughtSomething = false; // it's being pulled out, or hangs there
	float m_ctr = 0;                // seconds until the next bite

public:
	void Authored(Fields& f) override {
		f("m_currentPond", m_currentPond), f("m_anchor", m_anchor), f("m_line", m_line), f("m_hook", m_hook);
		f("m_caughtArea", m_caughtArea), f("m_hookArea", m_hookArea);
	}

	void InitComponent() override { ResetCounter(); }

	void OnStartGame() override {
		Owner()->Parenting().Loop([this](FblObject& held) {
			SceneObject* parent = held.RootTransform().GetParent();
			if (parent && parent == m_caughtArea) m_currentCaught = &held, m_caughtSomething = true;
			if (parent && parent == m_hookArea) m_currentHook = &held;
		});
		auto* caught = m_currentCaught ? m_currentCaught->GetFblComponent<FblCaughtOrientation>() : nullptr;
		if (caught) TurnCaughtArea(caught->GetOrientation());
		Owner()->Tweener().ShowEnd(m_currentCaught ? m_pulledTween : m_refreshTween);
	}

	void UpdateComponent(float dt) override { SimulateFishBite(dt); }

	void OnTap(Collider2D&) override {
		if (!m_canTap) return;
		PlaySound("button");
		StopRoutines();
		m_canTap = false;
		m_caughtSomething = true;
		Owner()->Tweener().StopTween(m_beginGrabTween);
		Start(PullOut());
	}

	void OnSubmitItem(const ColliderTriggerData& contact) override {
		if (!contact.collidedPart2 || &contact.collidedPart2->Object() != m_hookArea) return;
		auto* earlier = m_currentHook ? m_currentHook->GetFblComponent<FblFishingHook>() : nullptr;
		m_currentHook = &contact.mover;
		if (earlier && earlier->Owner() != &contact.mover) earlier->Deattach();
	}

	void OnRemoveItem(const ColliderTriggerData& contact) override {
		if (&contact.mover == m_currentHook) m_currentHook = nullptr;
		if (&contact.mover != m_currentCaught) return;
		m_currentCaught = nullptr;
		TurnCaughtArea(0);
		Owner()->Tweener().StopTween(m_pulledTween);
		Owner()->Tweener().PlayOrGoOn(m_refreshTween, [this] {
			m_caughtSomething = false;
			ResetCounter();
		});
	}

private:
	void ResetCounter() { m_ctr = RandomFloat(3, 8); }

	void SimulateFishBite(float dt) {
		if (m_caughtSomething || m_canTap) return;
		m_ctr -= dt;
		if (m_ctr > 0) return;
		m_canTap = true;
		PlaySound("fish_to_water", true);
		Start(Tug());
	}
	Routine Tug() {
		for (;; co_await Seconds(0.5f)) co_await Owner()->Tweener().Played(m_beginGrabTween);
	}

	Routine PullOut() {
		co_await Owner()->Tweener().Played(m_beginPullTween);
		co_await Seconds(0.8f);
		Owner()->Tweener().PlayTween(m_pulledTween);
		SimulateCaught();
	}

	void SimulateCaught() {
		auto* place = m_caughtArea ? m_caughtArea->Get<FblPlaceColliderPart>() : nullptr;
		if (!m_currentPond || !place || !GameController()) return;
		auto& creator = *GameController()->m_runtimeObjectCreator;
		FblObject* caught = creator.CloneFblObject(m_currentPond->GetRandomCaught(), place, {}, false, false);
		if (!caught) return;
		m_currentCaught = caught;
		if (auto* fish = caught->GetFblComponent<FblFish>()) fish->OnStartGame(); // it rests
		if (auto* orientation = caught->GetFblComponent<FblCaughtOrientation>()) Hang(*caught, *orientation);
		m_currentPond->Caught(*caught);
	}

	void Hang(FblObject& caught, FblCaughtOrientation& orientation) {
		if (orientation.m_canFlip) caught.Object().SetLocalScale({RandomInt(0, 2) ? 1.0f : -1.0f, 1, 1});
		TurnCaughtArea(orientation.GetOrientation());
		caught.RootTransform().SetLocalPos(orientation.GetRange());
	}

	void TurnCaughtArea(float angle) {
		if (m_caughtArea) m_caughtArea->SetAngle(angle);
	}

	// ---- The line

	void LateUpdateComponent(float) override {
		Follow(m_line, m_anchor);
		Follow(m_caughtArea, m_hook);
		Follow(m_hookArea, m_hook);
	}
	static void Follow(SceneObject* follower, SceneObject* leader) {
		if (!follower || !leader) return;
		Vector2 at = leader->Position().XY();
		follower->SetLocalPosition({follower->Parent() ? follower->Parent()->PointToLocal(at) : at, 0});
	}
};

COMPONENT(FblFishingRod)

} // namespace Kestrane::Fablion
