#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A slide that its riders get off by themselves: it carries its place down, with whoever sits there, and sets them into
// the balls at its end.
class FblBallPit : public FblComponentActive,
				   public IPlaceColliderTrigger,
				   public IUnmoveColliderDisabler,
				   public IObjStickIntoPlaceColChecker {
	static constexpr const char *m_slideTween = "tw_slide", *m_afterSlideTween = "tw_after_slide",
								*m_resetTween = "tw_reset";
	static constexpr float m_turnTime = 0.2f;
	Ref<SceneObject> m_slideCollider; // what glides down: the place at its top, or what holds the places
	Ref<FblObject> m_slideChar;
	RoutineHandle m_slideProgress;

protected:
	Ref<FblSurfacePart> m_landingSurface;

	// Beside those who are there already; where no face would be seen, onto the ground before them.
	virtual void RemoveCharFromSlider(FblObject& removed) {
		removed.Parenting().SelfRelease();
		auto& gravity = GameController()->GetGravityController();
		if (!m_landingSurface || !gravity.InitFall(removed, {}, false, m_landingSurface)) LetFall(removed);
	}

public:
	void Authored(Fields& f) override {
		f("m_slideCollider", m_slideCollider), f("m_landingSurface", m_landingSurface);
	}

	// Whoever was left on their way is at its end by now.
	void OnStartGame() override {
		Ref<FblObject> rider;
		Owner()->Parenting().Loop([&](FblObject& held) {
			if (!rider && m_slideCollider && held.Object().IsBelow(*m_slideCollider)) rider = &held;
		});
		if (!rider) return;
		rider->RootTransform().SetLocalRotation(0);
		Owner()->Tweener().ShowEnd(m_slideTween);
		Owner()->Tweener().ShowEnd(m_afterSlideTween);
		RemoveCharFromSlider(*rider);
		Owner()->Tweener().Stop();
		Owner()->Tweener().ShowEnd(m_resetTween);
	}

	bool IsValidStickingObj(FblObject&) override { return true; }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		LogInfo("Submit");
		m_slideProgress = Start(StickProgress(&data.mover));
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		LogInfo("Remove Character " + data.mover.Object().name + "; Slide Character " +
			(m_slideChar ? m_slideChar->Object().name : ""));
		if (&data.mover != m_slideChar) return;
		m_slideChar = nullptr;
		m_slideProgress.Stop(); // first: a stopped slide would go on to its end
		for (const char* tween : {m_slideTween, m_afterSlideTween}) Owner()->Tweener().StopTween(tween);
		LogInfo("Play Reset");
		Owner()->Tweener().PlayTween(m_resetTween);
	}

private:
	Routine StickProgress(Ref<FblObject> rider) {
		m_slideChar = rider;
		Block(*rider, true);
		co_await NextStep();
		PlaySounds({{"slide", false, 0.2f, ""}}, true);
		co_await TurnUpright(rider);
		co_await Owner()->Tweener().Played(m_slideTween);
		co_await Owner()->Tweener().Played(m_afterSlideTween);
		if (!rider || rider != m_slideChar) co_return;
		Block(*rider, false);
		RemoveCharFromSlider(*rider);
	}
	static Wait TurnUpright(Ref<FblObject> rider) {
		float from = rider ? rider->RootTransform().LocalRotation() : 0;
		return {[rider, from, progress = 0.0f](float dt) mutable {
			progress = std::min(progress + dt / m_turnTime, 1.0f);
			if (rider) rider->RootTransform().SetLocalRotation(from * (1 - progress));
			return progress >= 1;
		}};
	}

	void Block(FblObject& rider, bool isBlocked) {
		BlockPlaces(rider, *this, isBlocked);
		BlockHeldPlaces(rider, *this, isBlocked);
	}
};

// Ends above water: they fall in.
class FblWaterpoolSlide : public FblBallPit {
protected:
	void RemoveCharFromSlider(FblObject& removed) override {
		auto& gravity = GameController()->GetGravityController();
		for (BoxCollider2D* below : gravity.GetGravitySurfaceCandidates(removed, {})) {
			auto* part = below->Object().Get<FblSurfacePart>();
			if (part && part->GetUnmoveCollideableData()->m_isWaterSurface) return LetFall(removed, part);
		}
		LetFall(removed);
	}
};

COMPONENT(FblBallPit)
COMPONENT(FblWaterpoolSlide)

} // namespace Kestrane::Fablion
