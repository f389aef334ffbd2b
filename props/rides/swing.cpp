#include "engine/classes.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

// Swings as long as somebody or something is on it. Its back end is at negative angles.
class FblSwing : public FblComponentActive,
				 public IPlaceColliderTrigger,
				 public ISurfaceColliderTrigger,
				 public IObjFallIntoSurfaceChecker,
				 public IUserInputTap,
				 public IUpdateableComponent,
				 public IUnmoveColliderDisabler {
	static constexpr const char *m_startTween = "tw_start_swing", *m_fullTween = "tw_full_swing",
								*m_endTween = "tw_end_swing";
	Ref<SceneObject> m_animatedPart;                  // whose angle is watched
	std::vector<Ref<SceneObject>> m_ropes;            // each hangs from its own point of the beam,
	std::vector<Ref<SceneObject>> m_unrotatedObjects; // so what hangs from them stays level
	RoutineHandle m_preparation;

public:
	void Authored(Fields& f) override {
		f("m_animatedPart", m_animatedPart), f("m_ropes", m_ropes), f("m_unrotatedObjects", m_unrotatedObjects);
	}
	void AfterInitComponent() override {
		if (!m_animatedPart) m_animatedPart = &Object();
	}
	void OnStartGame() override {
		if (!HasRider()) return;
		BlockHeldPlaces(*Owner(), *this, true);
		Owner()->Tweener().ShowEnd(m_startTween);
		GoToFullSwing();
	}

	void UpdateComponent(float) override {}
	void LateUpdateComponent(float) override {
		for (SceneObject* rope : m_ropes)
			if (rope) rope->SetLocalAngle(Angle());
		for (SceneObject* part : m_unrotatedObjects)
			if (part) part->SetAngle(0);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		BlockPlaces(data.mover, *this, true);
		BlockHeldPlaces(data.mover, *this, true);
		SetOff();
	}
	bool IsValidFallingObj(FblObject&) override { return !CarriesSomebody(*Owner()); } // or it would bury them
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable&) override { SetOff(); }

	void OnTap(Collider2D&) override { // a push
		PlaySound("seesaw", true);
		if (!Owner()->Tweener().IsPlaying()) EndSwing();
	}

private:
	bool HasRider() const { return !Owner()->Parenting().Childs().empty(); }
	void SetOff() {
		if (!Owner()->Tweener().IsTweenPlaying(m_fullTween)) Restart(m_preparation, PreparationToSwing());
	}
	void StartSwing() {
		PlaySound("seesaw", true);
		Owner()->Tweener().PlayTween(m_startTween, [this] { GoToFullSwing(); });
	}
	void GoToFullSwing() {
		if (!HasRider()) return EndSwing();
		Owner()->Tweener().PlayTween(m_fullTween, [this] { GoToFullSwing(); });
	}
	void EndSwing() {
		Owner()->Tweener().PlayTween(m_endTween, [this] {
			if (HasRider()) StartSwing();
		});
	}

	// Whoever sits down while it still moves waits until it turns at its back end: no jerk.
	Routine PreparationToSwing() {
		if (Owner()->Tweener().IsPlaying()) {
			float last = Angle();
			co_await Until([this, last]() mutable {
				float angle = Angle();
				bool turnsBehind = angle <= 0 && angle >= last;
				last = angle;
				return turnsBehind;
			});
			Owner()->Tweener().Stop();
		}
		StartSwing();
	}
	float Angle() const { return m_animatedPart ? std::remainder(m_animatedPart->LocalAngle(), 360.0f) : 0; }
};

COMPONENT(FblSwing)

} // namespace Kestrane::Fablion
