#include "engine/classes.h"
#include "engine/random.h"
#include "framework/list_ext.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Rolls to the left and to the right, on the table that it lies on: at a tap, and away from a cue.
class FblBilliardBall : public FblComponentActive, public IPlaceColliderTrigger, public IUserInputTap {
public:
	static constexpr float m_speedReduction = 2, m_hitSpeed = 10;

	float Radius() const { return Owner()->Parts().Size().x / 2; }
	float X() const { return Owner()->RootTransform().LocalPos().x; }
	float NextX(float dt) const { return X() + Speed * float(Direction) * dt; }
	void OnTap(Collider2D&) override { SetOff(); }
	void OnItemDragged(const ColliderTriggerData& cue) override {
		if (SetOff()) Direction = cue.mover.Object().Position().x < Object().Position().x ? 1 : -1;
	}
	void Stop() { Speed = 0, Direction = 0; }
	void Animate() { Speed = m_hitSpeed, Direction = RandomInt(0, 2) ? 1 : -1; }

	// True when it bounced off an end.
	bool Roll(float tableHalf, float dt) {
		float radius = Radius(), way = Speed * float(Direction) * dt, x = X() + way;
		SceneObject* parts = Owner()->Parts().Trans();
		if (parts) parts->SetLocalAngle(parts->LocalAngle() - way / (2 * Pi * radius) * 360);
		bool isAtEnd = std::abs(x) + radius >= tableHalf;
		if (isAtEnd) {
			Direction = x > 0 ? -1 : 1;
			x = std::clamp(x, radius - tableHalf, tableHalf - radius);
		}
		Owner()->RootTransform().SetLocalPos({x, Owner()->RootTransform().LocalPos().y});
		Speed = std::max(Speed - m_speedReduction * dt, 0.0f);
		if (Speed == 0) Direction = 0;
		return isAtEnd;
	}

	float Speed = 0;   // units per second
	int Direction = 0; // -1, 1, or 0 at rest

private:
	bool SetOff();
};

// A tap sends one of its balls rolling, or the one that is tapped; balls that meet exchange their speeds.
class FblBilliardTable : public FblComponentActive,
						 public IUserInputTap,
						 public ISurfaceColliderTrigger,
						 public ISurfaceColliderRemoved,
						 public IUpdateableComponent {
	std::string m_hitBallSfx = "ballHit", m_hitBorderSfx = "tableHit";
	std::vector<Ref<FblBilliardBall>> m_balls;

public:
	void Authored(Fields& f) override { f("m_hitBallSfx", m_hitBallSfx), f("m_hitBorderSfx", m_hitBorderSfx); }
	void OnStartGame() override {
		for (FblBilliardBall* ball : Object().GetAllBelow<FblBilliardBall>()) AddBall(ball);
	}

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override { AddBall(landed.Owner()->GetFblComponent<FblBilliardBall>()); }
	void OnObjectRemoved(IGravityable* removed) override {
		auto* ball = removed ? removed->Owner()->GetFblComponent<FblBilliardBall>() : nullptr;
		if (ball) ball->Stop();
		std::erase_if(m_balls, [&](FblBilliardBall* there) { return !there || there == ball; });
	}

	void OnTap(Collider2D&) override {
		std::vector<Ref<FblBilliardBall>> resting;
		for (FblBilliardBall* ball : m_balls)
			if (ball && ball->Speed == 0) resting.push_back(ball);
		if (FblBilliardBall* ball = ListExt::PickRandom(resting)) Hit(*ball);
	}
	void Hit(FblBilliardBall& ball) {
		ball.Animate();
		PlaySound(m_hitBallSfx, true);
		PlaySound("billiard", true);
	}
	void UpdateComponent(float dt) override {
		for (FblBilliardBall* ball : m_balls) {
			if (!ball || ball->Speed == 0) continue;
			if (FblBilliardBall* other = Met(*ball, dt)) Exchange(*ball, *other);
			else if (ball->Roll(HalfWidth(*ball), dt)) PlaySound(m_hitBorderSfx, true);
		}
	}

private:
	void AddBall(FblBilliardBall* ball) {
		if (ball && !std::ranges::count(m_balls, ball, &Ref<FblBilliardBall>::Get)) m_balls.push_back(ball);
	}
	static SceneObject* SurfaceOf(const FblBilliardBall& ball) { return ball.Object().Parent(); }
	static float HalfWidth(const FblBilliardBall& ball) {
		auto* box = SurfaceOf(ball)->Get<BoxCollider2D>();
		return box ? box->size.x / 2 : 0;
	}

	// The first ball that it is about to run into. Those that part again don't meet, or they would rattle for ever.
	FblBilliardBall* Met(const FblBilliardBall& ball, float dt) const {
		for (FblBilliardBall* other : m_balls) {
			if (!other || other == &ball || SurfaceOf(*other) != SurfaceOf(ball)) continue;
			float apart = other->X() - ball.X();
			float closing = ball.Speed * float(ball.Direction) - other->Speed * float(other->Direction);
			bool isTouching = std::abs(other->X() - ball.NextX(dt)) < ball.Radius() + other->Radius();
			if (isTouching && apart * closing > 0) return other;
		}
		return nullptr;
	}
	void Exchange(FblBilliardBall& a, FblBilliardBall& b) {
		std::swap(a.Speed, b.Speed);
		std::swap(a.Direction, b.Direction);
		PlaySound(m_hitBallSfx, true);
	}
};

bool FblBilliardBall::SetOff() {
	auto* table = Object().GetAbove<FblBilliardTable>();
	if (!table || Speed > 0) return false;
	table->Hit(*this);
	return true;
}

COMPONENT(FblBilliardBall)
COMPONENT(FblBilliardTable)

} // namespace Kestrane::Fablion
