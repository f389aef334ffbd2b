#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/stickable.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

// A ball that is dropped at the ring flies up into it, and falls through the net.
class FblBasketBallRing : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
	static constexpr const char *m_scaleTween = Constants::TwDestroyScaleDown,
								*m_goalTween = "tw_goal"; // the ball, the net
	static constexpr float m_throwHeight = 1.2f, m_dropSpeed = 5, m_gravity = 9.8f;
	float m_throwTime = 0.5f;
	float m_width = 1.3f;               // of the widest thing that fits through
	Ref<SceneObject> m_enterBallParent; // behind the net, at the middle of the ring's place
	Ref<FblSurfacePart> m_dropSurface;  // none: the floor
	Ref<FblObject> m_enteringBall;

public:
	void Authored(Fields& f) override {
		f("m_throwTime", m_throwTime), f("m_width", m_width);
		f("m_enterBallParent", m_enterBallParent), f("m_dropSurface", m_dropSurface);
	}

	// What was on its way down when the child left lies there now.
	void OnStartGame() override {
		for (FblObject* ball : Owner()->Parenting().Childs()) PutDown(*ball);
	}

	bool IsValidStickingObj(FblObject& thing) override {
		return !m_enteringBall && thing.Bottom() && thing.Bottom()->Box2D()->size.x <= m_width;
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* stickable = data.mover.GetFblComponent<FblStickable>();
		auto* place = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!stickable || !place) return;
		stickable->DoStick(*place, *data.collidedPart1, BaseSenderEv("ballenter"));
		Start(EnterBall(&data.mover));
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (&data.mover != m_enteringBall) return;
		StopRoutines();
		m_enteringBall = nullptr;
	}

private:
	Routine EnterBall(Ref<FblObject> ball) {
		m_enteringBall = ball;
		co_await NextStep();
		if (!ball) co_return;
		TweenRef scale = CTweenScale(m_scaleTween, ball->Object(), Vector2{1, 1}, m_throwTime / 2);
		ball->Tweener().AddTween(scale);
		ball->Tweener().PlayTween(m_scaleTween, [this, ball, scale] {
			ball->Tweener().Remove(scale);
			if (ball == m_enteringBall) HangBehindNet(*ball);
		});
		co_await Throw(ball->RootTransform().LocalPos(), {}, 2 * m_throwHeight, m_throwTime, [this](Vector2 at) {
			if (m_enteringBall) m_enteringBall->RootTransform().SetLocalPos(at);
		});
		Owner()->Tweener().PlayTween(m_goalTween);
		Start(DropBall(ball));
	}
	void HangBehindNet(FblObject& ball) {
		GameController()->GetLayerController().ChangeParent(ball, *m_enterBallParent, 0);
	}

	Routine DropBall(Ref<FblObject> ball) {
		if (DropSurface()) co_await DownTo(ball, DropSurface()->Object().Position().y);
		m_enteringBall = nullptr;
		if (IsInside(ball)) LetFall(*ball);
	}
	bool IsInside(const FblObject* ball) const { return ball && ball->Parenting().Parent() == Owner(); }
	Wait DownTo(Ref<FblObject> ball, float height) const { // or until a child takes it
		return {[this, ball, height, speed = m_dropSpeed](float dt) mutable {
			if (!IsInside(ball) || ball->Parts().Data()->WorldBottomBorder() - speed * dt <= height) return true;
			ball->RootTransform().SetLocalPos(ball->RootTransform().LocalPos() - Vector2{0, speed * dt});
			speed += 2 * m_gravity * dt;
			return false;
		}};
	}
	FblSurfacePart* DropSurface() const {
		return m_dropSurface ? m_dropSurface.Get() : GameController()->GroundSurface();
	}

	void PutDown(FblObject& ball) {
		FblSurfacePart* floor = DropSurface();
		if (!floor) return LetFall(ball);
		UnmoveCollideableData& surface = *floor->GetUnmoveCollideableData();
		float rise = surface.m_isWaterSurface ? 0 : ball.Parts().Size().y / 2;
		ball.RootTransform().SetPos({m_enterBallParent->Position().x, floor->Object().Position().y + rise});
		GameController()->GetGravityController().ForceAddToSurface(ball, *floor, FblLayerController::InFront, false);
		if (!surface.m_isWaterSurface) return;
		auto& waters = GameController()->GetWaterSurfaceController();
		waters.AddToSurface(ball, *floor);
		waters.OnFirstTouchSurface(ball, ball.RootTransform().Pos(), true);
		waters.OnFallDone(ball);
	}
};

COMPONENT(FblBasketBallRing)

} // namespace Kestrane::Fablion
