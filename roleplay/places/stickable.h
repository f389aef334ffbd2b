#pragma once

#include "roleplay/places/collision_controller.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

struct StickableSenderEv : BaseSenderEv {
	using BaseSenderEv::BaseSenderEv;
	StickableSenderEv() = default;
	explicit StickableSenderEv(const BaseSenderEv& other) : BaseSenderEv(other.m_eventId) {}
};

// The event that starts a stick, and how the object then comes to rest.
struct StickableEv : BaseReceiverEv {
	StickMode m_stickMode = StickMode::Free;
	bool m_lockPosAndRotationWhenSticking = false; // moves in the world, held upright
	Ref<SceneObject> m_moveTransform;              // TransformToTransform: this comes onto the place's
	std::string m_placeTransform;                  // of this name, below the place object's parts
	Vector2 m_offset;
	float m_duration = 0; // seconds; 0: the usual 0.22, negative: at once
	float m_rotation = 0; // of the object's parts
	Vector2 m_scaleTo;    // (0, 0): the scale at the first stick
	StickableSenderEv m_onStickedEv;

	StickableEv() = default;
	StickableEv(std::string stickEv, std::string stickedEv, Vector2 offset, float rotation, StickMode stickMode,
		bool lockPosAndRotationWhenSticking);
	void List(Fields& f);
};

class IStickedDoneListener : public virtual IComponent {
public:
	virtual void OnSticked(FblPlaceColliderPart& placeColliderPart) = 0;
};

class IStickable : public virtual IComponent {
public:
	// Into that place, as the event says.
	virtual void DoStick(StickableEv& how, FblPlaceColliderPart& place, FblMoveColliderPart& part) = 0;
	// The snap: stays where it is, and is done before the call returns.
	virtual void DoStick(FblPlaceColliderPart& place, FblMoveColliderPart& part, const BaseSenderEv& whenDone) = 0;
};

class FblStickableCore : public FblComponentActive,
						 public IUpdateableComponent,
						 public IStickable,
						 public IMoveColliderChecker {
public:
	using IStickable::DoStick;
	void Authored(Fields& f) override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void UpdateComponent(float) override {}
	void DoStick(FblPlaceColliderPart& place, FblMoveColliderPart& part, const BaseSenderEv& whenDone) override;
	bool IsValidToCollide(FblPlaceColliderPart& placeColliderPart) override;
	void Settle() override;

	bool IsSticking() const { return m_isSticking; }
	Vector2 GetFinalPos() const { return FinalPos; }
	Vector2 GetFinalScale() const { return FinalScale; }
	float GetFinalRot() const { return FinalRot; }

	std::vector<StickableEv> m_stickEvs; // authored, then those of the shared collision asset and of props
	std::string m_stickSound;

protected:
	virtual void OnStickDone(
		FblPlaceColliderPart& parentArea, FblMoveColliderPart& childArea, const StickableSenderEv& evToSend);
	void BeginStick(FblObject& parent);

	bool m_isSticking = false;
	Vector2 FinalPos, FinalScale{1, 1};
	float FinalRot = 0;
};

// Takes its object over when a place has got it: glides, turns and scales it there, then tells everybody.
class FblStickable : public FblStickableCore {
public:
	using FblStickableCore::DoStick;
	void AfterInitComponent() override;
	void LateUpdateComponent(float dt) override;
	void DoStick(StickableEv& how, FblPlaceColliderPart& place, FblMoveColliderPart& part) override;

	void ForceStop(); // it is taken away before it has arrived
	// Where its root would come to rest; none: there it doesn't glide anywhere.
	std::optional<Vector2> RestIn(FblPlaceColliderPart& place, FblMoveColliderPart& part, const std::string& event);

private:
	Vector2 ChangeParent(StickableEv& how, FblPlaceColliderPart& place, FblMoveColliderPart& part);
	void TurnParts();
	void OnStickMove(Vector2 target, float duration, Vector2 offset);
	void OnStickRotation(float target);
	void OnStickScaleTo(Vector2 target);
	void FinishWhenThere();
	Vector2 ToParent(Vector2 world) const;
	Vector2 GetOffsetBasedOnStickMode(const StickableEv& how, FblPlaceColliderPart& place, FblMoveColliderPart& part);
	Vector2 GetForceInMove(BoxCollider2D& child, FblPlaceColliderPart& place) const;
	Vector2 RecordMoveTransform(SceneObject* moveTrans);
	void DropRunningStick();

	bool m_isLockPosAndRot = false;
	OrderedMap<Ref<SceneObject>, Vector2> m_stickedTransformNormalizedPos;
	std::shared_ptr<InterpolationVec2> m_tweenMove, m_tweenScale;
	std::shared_ptr<InterpolationFloat> m_tweenRotation;
	Ref<FblPlaceColliderPart> m_place; // that it glides into,
	Ref<FblMoveColliderPart> m_part;   // with this of its parts,
	StickableSenderEv m_whenDone;      // and what is told then
};

// Lets a piece into the places whose names begin like that, onto their middle.
void FitInto(FblObject& piece, const std::string& places, const std::string& event, const std::string& sticked);

} // namespace Kestrane::Fablion
