#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/routine.h"
#include "props/post/stampable.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/model/needs.h"
#include "roleplay/places/colliders.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// Dropped on what can be stamped it rises, presses its picture onto it and hops off again.
class FblStamp : public FblComponentActive, public IHasNeeds, public IMoveColliderTrigger, public IStartDragListener {
	std::string m_stampPath;                  // the picture that it leaves
	Vector2 m_stampPosition{0, 0.35f};        // pressed down, seen from the place
	Vector2 m_beforeStampDifference{0, 0.8f}; // so far it rises before
	Ref<FblStampable> m_toStamp;
	RoutineHandle m_stampProgress;

public:
	void Authored(Fields& f) override {
		f("m_stampPath", m_stampPath), f("m_stampPosition", m_stampPosition);
		f("m_beforeStampDifference", m_beforeStampDifference);
	}
	bool HasAllItNeeds() const override { return Owner()->GetFblComponent<IStickable>(); }

	// Left in the midst of it: the picture is there, and the stamp stands on it.
	void OnStartGame() override {
		FblObject* below = Owner()->Parenting().Parent();
		auto* stamped = below && IsTrigger(Object().Parent()) ? below->GetFblComponent<FblStampable>() : nullptr;
		if (!stamped) return;
		stamped->SetStamp(m_stampPath);
		LetGo(*Owner());
	}
	void Settle() override {
		if (m_stampProgress.IsRunning()) Owner()->RootTransform().SetLocalPos(m_stampPosition);
	}

	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		auto* stampable = data.placeOwner.GetFblComponent<FblStampable>();
		auto* place = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!stampable || !place || !IsTrigger(&place->Object())) return;
		stampable->BeginStamp();
		m_toStamp = stampable;
		Owner()->GetFblComponent<IStickable>()->DoStick(*place, *data.collidedPart1, BaseSenderEv("ev_stamp"));
		m_stampProgress = Start(AnimateStamp());
	}

	void OnStartDrag() override {
		m_stampProgress.Stop();
		if (m_toStamp) m_toStamp->EndStamp();
		m_toStamp = nullptr;
	}

private:
	static bool IsTrigger(const SceneObject* place) { return place && StringExt::IsEqual(place->name, "stampTrigger"); }

	Routine AnimateStamp() {
		auto& root = Owner()->RootTransform();
		const Vector2 from = root.LocalPos(), fromScale = root.LocalScale();
		const Vector2 above = m_stampPosition + m_beforeStampDifference;
		co_await Glide(0, 1, 0.2f, [&](float t) {
			root.SetLocalPos(from + (above - from) * t);
			root.SetLocalScale(fromScale + (Vector2{1, 1} - fromScale) * t);
		});
		co_await Seconds(0.1f);
		float duration = 0.8f; // it gets faster
		for (float t = 0; t < 1; duration *= 0.9f) {
			t = std::min(1.0f, t + StepTime / duration);
			root.SetLocalPos(above + (m_stampPosition - above) * t);
			co_await NextStep();
		}
		if (m_toStamp) m_toStamp->SetStamp(m_stampPath);
		PlaySound("punch", true);
		co_await Seconds(0.8f);
		LetGo(*Owner());
		if (m_toStamp) m_toStamp->EndStamp();
		m_toStamp = nullptr;
	}
};

COMPONENT(FblStamp)

} // namespace Kestrane::Fablion
