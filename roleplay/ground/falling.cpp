#include "roleplay/ground/falling.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/model/constants.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

// ---- What a drag did is undone in the fall

GravityableScaleLogic::GravityableScaleLogic(FblObject& owner)
	: DefaultScale(owner.RootTransform().DefaultScale()), Owner(&owner) {
	owner.Tweener().AddTween(
		CTweenScale(Constants::TwGravityScaleDownName, owner.Object(), DefaultScale, m_gravityScaleDownInterval));
}
void GravityableScaleLogic::ScaleTween() {
	Owner->Tweener().StopScaleTweens();
	Owner->Tweener().PlayTween(Constants::TwGravityScaleDownName);
}
bool GravityableScaleLogic::IsScalingDown() const {
	return Owner->Tweener().IsTweenPlaying(Constants::TwGravityScaleDownName);
}

// The object itself turns, too: on a tilted board it stands as the board does.
GravityableRotateLogic::GravityableRotateLogic(FblObject& owner) : Owner(&owner) {
	for (SceneObject* turned : {&owner.Object(), owner.Parts().Trans()})
		if (turned)
			owner.Tweener().AddTween(CTweenRotation(Constants::TwGravityRotationName, TargetType::Transform, *turned,
				RotationData(DefaultRotation, m_gravityRotateInterval)));
}
void GravityableRotateLogic::RotateTween() {
	Owner->Tweener().StopRotateTweens();
	Owner->Tweener().PlayTween(Constants::TwGravityRotationName);
}
bool GravityableRotateLogic::IsRotating() const {
	return Owner->Tweener().IsTweenPlaying(Constants::TwGravityRotationName);
}

// ---- GravityFallMovement

GravityFallMovement::GravityFallMovement(FblObject& owner, FblGravityable& controller)
	: m_owner(&owner), m_controller(&controller) {}

bool GravityFallMovement::IsWater() const { return m_surfaceType.find(Constants::SurfaceWater) != std::string::npos; }

static Vector2 ToParentSpace(FblObject& object, Vector2 world) {
	SceneObject* parent = object.RootTransform().GetParent();
	return parent ? parent->PointToLocal(world) : world;
}

// From the bottom's landing point to the root's.
static Vector2 Rest(FblObject& object, Vector2 bottom) {
	PartData* parts = object.Parts().Data();
	return parts ? bottom + Vector2{0, parts->m_halfSize.y + parts->m_partMidToObjectGap.y} : bottom;
}

void GravityFallMovement::StartFall(Vector2 targetPos, Vector2 outOfBGOffset, const std::string& surfaceType) {
	StopFall();
	m_surfaceType = surfaceType;
	m_moving = true;
	m_isFirstTouchSurface = false;
	m_isForcingUp = outOfBGOffset.y < 0;
	m_isFalling = !m_isForcingUp;
	m_bottomTargetLanded = ToParentSpace(*m_owner, targetPos);
	if (IsWater() && !m_isForcingUp) {
		m_diveFinalTargetPos = m_finalPos = m_bottomTargetLanded;
		m_diveUpTargetPos.y = m_bottomTargetLanded.y + m_diveUpYOffset;
		m_objectTargetPos = m_bottomTargetLanded - Vector2{0, m_diveTargetYOffset};
	} else {
		m_finalPos = m_objectTargetPos = Rest(*m_owner, m_bottomTargetLanded);
	}
	m_speedY = m_isForcingUp ? m_initForcingUpSpeedY : m_initSpeedY;
	m_bounceCounter = 0;
}

void GravityFallMovement::StopFall() { m_moving = m_isFalling = m_isForcingUp = m_isBouncing = m_dive = false; }
void GravityFallMovement::OnLoad(Vector2 pos) { m_owner->RootTransform().SetLocalPos(pos); }

void GravityFallMovement::SetJumpFinalPos(Vector2 targetLandedPos, bool isWaterSurface) {
	Vector2 bottom = ToParentSpace(*m_owner, targetLandedPos);
	if (!isWaterSurface) return void(m_finalPos = Rest(*m_owner, bottom));
	m_diveFinalTargetPos = m_finalPos = bottom;
	m_diveUpTargetPos.y = bottom.y + m_diveUpYOffset;
}

void GravityFallMovement::OnMove(float dt) {
	if (m_isFalling) FallMovement(dt);
	else if (m_isForcingUp) ForcingUpMovement(dt);
	else if (m_isBouncing) BouncingMovement(dt);
	else if (m_dive) DiveMovement(dt);
}

static Vector2 MoveTowards(Vector2 from, Vector2 to, float step) {
	float distance = Distance(from, to);
	return distance <= step || distance == 0 ? to : from + (to - from) * (step / distance);
}

static bool IsAt(Vector2 a, Vector2 b) { return (a - b).x * (a - b).x + (a - b).y * (a - b).y < 1e-10f; }

void GravityFallMovement::FallMovement(float dt) {
	auto& root = m_owner->RootTransform();
	float step = m_speedY * dt;
	m_speedY += m_grav;
	root.SetLocalPos(MoveTowards(root.LocalPos(), m_objectTargetPos, step));
	m_owner->Motion().OnGravityFalling({0, -step});
	FirstTouchCheck();
	if (!IsAt(root.LocalPos(), m_objectTargetPos)) return;
	m_bounceCounter++;
	if (IsWater()) {
		m_isFalling = false;
		m_dive = m_diveUp = true;
		m_divePullUpSpeed = m_speedY * m_divePullUpSpeedRatio;
	} else if (step > m_minimumSpeedToBounce) {
		m_isFalling = false;
		m_isBouncing = true;
		m_speedY = step * -m_bounceUpSpeedMultiplier;
	} else {
		m_controller->CheckFallDone(false);
	}
}

void GravityFallMovement::ForcingUpMovement(float dt) {
	auto& root = m_owner->RootTransform();
	float step = m_speedY * dt;
	m_speedY += m_isForcingUpInc;
	root.SetLocalPos(MoveTowards(root.LocalPos(), m_objectTargetPos, step));
	if (!IsAt(root.LocalPos(), m_objectTargetPos)) return;
	if (!IsWater()) return m_controller->CheckFallDone(false);
	StartFall(m_owner->WorldBottomPos(), {}, std::string(m_surfaceType)); // out of the ground, now into the water
}

void GravityFallMovement::BouncingMovement(float dt) {
	auto& root = m_owner->RootTransform();
	float step = m_speedY * dt;
	if (step < 0 && m_bounceCounter == 1) step = std::max(step, m_maxBounce1);
	if (step < 0 && m_bounceCounter == 2) step = std::max(step, m_maxBounce2);
	m_speedY += m_grav;
	float y = root.LocalPos().y, target = m_objectTargetPos.y;
	if (target < y - step) {
		root.SetLocalY(y - step);
		return m_owner->Motion().OnGravityFalling({0, -step});
	}
	root.SetLocalY(target);
	m_owner->Motion().OnGravityFalling({0, -(y - target)});
	if (++m_bounceCounter == m_maxBounce) m_controller->PlayLowLandedSfx(m_surfaceType);
	if (m_bounceCounter <= m_maxBounce) m_speedY = (y - target) * m_bounceUpSpeedMultiplier * -2;
	else m_controller->CheckFallDone(false); // last: who is told may take the object elsewhere
}

// Sinks on for a moment, comes back to the water line, drifts a little above it and settles.
void GravityFallMovement::DiveMovement(float dt) {
	auto& root = m_owner->RootTransform();
	float step = m_speedY * dt, y = root.LocalPos().y;
	if (m_diveUp) {
		if (step <= -m_diveUpMaxSpeed) step = -m_diveUpMaxSpeed;
		else m_speedY -= m_divePullUpSpeed;
		y -= step;
		if (y > m_diveUpTargetPos.y) {
			m_diveUp = false;
			m_divePullDownSpeed = m_speedY * -m_divePullDownSpeedRatio;
			y = m_diveUpTargetPos.y;
		}
	} else {
		m_speedY += m_divePullDownSpeed;
		y -= std::clamp(step, -m_diveUpMaxSpeed, m_diveDownMaxSpeed);
		if (y < m_diveFinalTargetPos.y) {
			y = m_diveFinalTargetPos.y;
			root.SetLocalY(y); // the bobbing starts from here
			return m_controller->CheckFallDone(true);
		}
	}
	root.SetLocalY(y);
}

void GravityFallMovement::FirstTouchCheck() {
	if (m_isFirstTouchSurface) return;
	Vector2 pos = m_owner->RootTransform().LocalPos();
	if (IsWater()) {
		float bottom = m_owner->Bottom() ? m_owner->Bottom()->NormalizedBottomPos().y : 0;
		if (pos.y + bottom > m_diveFinalTargetPos.y) return;
		m_isFirstTouchSurface = true;
		m_controller->OnFirstTouchSurface(m_diveFinalTargetPos, m_surfaceType, true);
	} else if (IsAt(pos, m_objectTargetPos)) {
		m_isFirstTouchSurface = true;
		m_controller->PlayLandedSfx(m_surfaceType);
	}
}

} // namespace Kestrane::Fablion
