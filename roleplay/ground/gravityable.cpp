#include "roleplay/ground/gravityable.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "framework/number_ext.h"
#include "framework/renderer_ext.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/gravity_or_stick_decider.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/game_data_model.h"

namespace Kestrane::Fablion {

void GravityBottomData::InitGravityBottomData(BoxCollider2D* box) {
	m_box2D = box;
	for (auto& type : m_ignoreSurfaceType) type = StringExt::ToLower(type);
}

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

// ---- FblGravityable

void FblGravityable::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_bottomPart", m_bottomPart), f("m_isFoodStacker", m_isFoodStacker);
	f("m_landedSfx", m_landedSfx), f("m_landedLowerSfx", m_landedLowerSfx), f("m_waterLandedSfx", m_waterLandedSfx);
}

void FblGravityable::InitComponent() {
	m_bottomPart.InitGravityBottomData(Owner()->Bottom() ? Owner()->Bottom()->Box2D() : nullptr);
	m_scaleLogic = std::make_unique<GravityableScaleLogic>(*Owner());
	m_rotateLogic = std::make_unique<GravityableRotateLogic>(*Owner());
	m_movement = std::make_unique<GravityFallMovement>(*Owner(), *this);
}

std::vector<CastHit> FblGravityable::GetLandedAreaCandidates(int castLayer, Vector2 offset) {
	BoxCollider2D* box = m_bottomPart.Box2D();
	if (!box || !IsActive()) return {}; // an inactive one is for what doesn't fall: balloons
	bool isPushedUp = offset.y < 0;
	Vector2 origin = box->Object().Position().XY() + Vector2{-offset.x, isPushedUp ? 0 : BoardFront};
	return BoxCast(origin, Collider2DExtensions::Size(*box), {0, isPushedUp ? 1.0f : -1.0f}, m_castLength, castLayer);
}

void FblGravityable::SetFall(Vector2 targetPos, Vector2 outOfBGOffset, const std::string& surfaceType) {
	m_movement->StartFall(targetPos, outOfBGOffset, surfaceType);
	m_scaleLogic->ScaleTween();
	m_rotateLogic->RotateTween();
	Owner()->Motion().OnGravityStartFall();
}

void FblGravityable::OnMove(float dt) { m_movement->OnMove(dt); }

// Not before the object has its own size and is upright again.
void FblGravityable::CheckFallDone(bool isWaterSurface) {
	if (m_scaleLogic->IsScalingDown() || m_rotateLogic->IsRotating()) return;
	m_movement->StopFall();
	Owner()->Motion().OnEndDrag(); // swings out
	if (isWaterSurface) GameController()->GetWaterSurfaceController().OnFallDone(*Owner());
	GameController()->GetGravityController().OnFallDone(*this, false);
}

void FblGravityable::OnFirstTouchSurface(Vector2 targetPos, const std::string& surfaceType, bool isWaterSurface) {
	if (!isWaterSurface) return PlayLandedSfx(surfaceType);
	PlayWaterLandedSfx();
	SceneObject* parent = Owner()->RootTransform().GetParent();
	Vector2 world = parent ? parent->PointToWorld(targetPos) : targetPos;
	GameController()->GetWaterSurfaceController().OnFirstTouchSurface(*Owner(), world, false);
}

static bool Has(const std::string& type, const char* word) { return type.find(word) != std::string::npos; }

void FblGravityable::PlayLandedSfx(const std::string& type) {
	PlaySound(Has(type, Constants::ShallowWaterSurface) ? Constants::DefaultLandedWaterSound
			: Has(type, Constants::MudSurface)          ? "mud"
														: m_landedSfx);
}
void FblGravityable::PlayLowLandedSfx(const std::string& type) {
	if (!Has(type, Constants::MudSurface) && !Has(type, Constants::ShallowWaterSurface)) PlaySound(m_landedLowerSfx);
}
void FblGravityable::PlayWaterLandedSfx() { PlaySound(m_waterLandedSfx); }

void FblGravityable::ForceStop() {
	IsJumpReleasing = false;
	m_whenHopped = nullptr;
	if (!m_movement) return;
	Owner()->Tweener().StopTween(Constants::TwSmallJump); // it would go on in the next place
	if (IsMoving()) Owner()->Motion().OnEndDrag();        // swings out
	m_movement->StopFall();
	if (GameController()) GameController()->GetGravityController().OnFallDone(*this, true);
}

void FblGravityable::Jump(FblSurfacePart* onto) {
	if (!GameController()) return;
	GameController()->GetWaterSurfaceController().RemoveFromWaterSurface(*Owner());
	m_whenHopped = nullptr;
	IsJumpReleasing = true;
	GameController()->GravOrStickDecider().Decide(*Owner(), {}, onto);
	IsJumpReleasing = m_whenHopped != nullptr; // a place may have taken it, or nothing
}

void FblGravityable::JumpRelease(bool isWaterSurface, Vector2 targetLandedPos, std::function<void()> onCompleted) {
	float up = RandomInt(80, 120) / 100.0f, aside = RandomInt(0, 30) / 100.0f;
	if (RandomInt(1, 3) == 1) aside = -aside;
	float duration = RandomInt(25, 40) / 100.0f;
	Vector2 pos = Owner()->RootTransform().LocalPos();
	m_movement->SetJumpFinalPos(targetLandedPos, isWaterSurface);

	FblTween& tweener = Owner()->Tweener();
	if (m_twJump) tweener.Remove(m_twJump);
	tweener.StopMoveTweens();
	m_twJump =
		CTweenMove(Constants::TwSmallJump, Owner()->Object(), {pos.x + aside, pos.y + up}, duration, Easing::OutQuad);
	tweener.AddTween(m_twJump);
	m_whenHopped = std::move(onCompleted);
	tweener.PlayTween(Constants::TwSmallJump);
}

// Asks the hop itself whether it still plays: whoever stops or jumps the object's tweens drops their callbacks, and a
// second hop brings the first one's forward.
void FblGravityable::UpdateComponent(float) {
	if (!m_whenHopped || (m_twJump && m_twJump->IsPlaying())) return;
	Owner()->Tweener().Remove(m_twJump);
	m_twJump = nullptr;
	auto fall = std::exchange(m_whenHopped, nullptr);
	if (std::exchange(IsJumpReleasing, false)) fall();
}

Vector2 FblGravityable::WayToRest() const {
	if (!IsOnItsWay()) return {};
	return Owner()->RootTransform().GetParent()->PointToWorld(FinalPos()) - Owner()->RootTransform().Pos();
}

void FblGravityable::Settle() {
	if (!IsOnItsWay()) return;
	Owner()->RootTransform().SetLocalPos(FinalPos());
	Owner()->RootTransform().SetLocalScale(FinalScale());
	if (SceneObject* parts = Owner()->Parts().Trans()) parts->SetLocalAngle(FinalRot());
}

static void HopOff(FblObject& object, FblSurfacePart* onto) {
	object.Motion().OnEndDrag();
	if (auto* gravityable = object.GetFblComponent<FblGravityable>()) gravityable->Jump(onto);
}

void LetGo(FblObject& object, FblSurfacePart* onto) {
	object.Parenting().SelfRelease();
	HopOff(object, onto);
}

// On the tray, or on what is below: not in a basket or the sea, nor where a machine would work on it.
static FblSurfacePart* FreeSurface(FblObject& object, FblSurfacePart* tray) {
	FblGameController& game = *object.GameController();
	if (game.GetMainCameraController().GetOutOfBGOffset(object.Parts().Data()).x != 0) return nullptr;
	auto& gravity = game.GetGravityController();
	LandingSpot spot;
	if (tray) {
		FblSurfacePart* onTray =
			gravity.GetGravityTargetSurface(object, {tray->GetCollider2D()}, {}, true, false, spot);
		if (onTray && spot.isFound) return onTray;
	}
	FblSurfacePart* below = gravity.GetGravityTargetSurface(
		object, gravity.GetGravitySurfaceCandidates(object, {}), {}, false, false, spot);
	if (!below || !spot.isFound || below->GetUnmoveCollideableData()->m_isWaterSurface) return nullptr;
	FblObject& owner = *below->OwnerObject();
	bool isForWork = owner.GetFblComponent<ISurfaceColliderTrigger>() || owner.GetFblComponent<FblDraggable>();
	return isForWork ? nullptr : below;
}

void GiveWay(FblObject& object, const FblObject& next) {
	FblSurfacePart* tray = object.GameController()->GetGravityController().GetSurfacePart(next);
	FblObjectTransform& root = object.RootTransform();
	float width = object.Parts().Size().x, nearest = (width + next.Parts().Size().x) / 2;
	float x = next.RootTransform().X(), side = root.X() < x ? -1 : 1;
	object.Parenting().SelfRelease(); // its machine would hide it
	if (auto* gravityable = object.GetFblComponent<FblGravityable>()) gravityable->IsJumpReleasing = true;
	FblSurfacePart* free = nullptr;
	for (int i = 0; i < 4 && !free; i++, side = -side) { // to either side; each landing looks farther by itself
		root.SetX(x + side * (nearest + width * float(i / 2)));
		free = FreeSurface(object, i < 2 ? tray : nullptr);
	}
	if (!free) root.SetX(x + side * (nearest + RandomFloat(0, width))); // at least not all on one heap
	HopOff(object, free);
}

void LetFall(FblObject& object, FblSurfacePart* onto) {
	FblGameController* game = object.GameController();
	if (!game) return;
	object.Parenting().SelfRelease();
	object.Motion().OnEndDrag();
	Vector2 offset = game->GetMainCameraController().GetOutOfBGOffset(object.Parts().Data());
	if (!game->GetGravityController().InitFall(object, offset, true, onto))
		game->GravOrStickDecider().NoDestination(object, {});
}

void StepInFrontOf(const FblObject& vehicle) {
	if (auto* game = vehicle.GameController()) game->GetGravityController().StepInFrontOf(vehicle);
}

COMPONENT(FblGravityable)

} // namespace Kestrane::Fablion
