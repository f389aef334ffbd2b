#include "roleplay/ground/gravityable.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/falling.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/gravity_or_stick_decider.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

static constexpr const char* ShallowWaterSurface = "WaterShallowSurface";
const float FblGravityable::BoardFront = 0.35f;

void GravityBottomData::InitGravityBottomData(BoxCollider2D* box) {
	m_box2D = box;
	for (auto& type : m_ignoreSurfaceType) type = StringExt::ToLower(type);
}

FblGravityable::FblGravityable() = default;
FblGravityable::~FblGravityable() = default;

void FblGravityable::Authored(Fields& f) {
	f("m_bottomPart", m_bottomPart), f("m_isFoodStacker", m_isFoodStacker);
	f("m_landedSfx", m_landedSfx), f("m_landedLowerSfx", m_landedLowerSfx), f("m_waterLandedSfx", m_waterLandedSfx);
}

void FblGravityable::InitComponent() {
	m_bottomPart.InitGravityBottomData(Owner()->Bottom() ? Owner()->Bottom()->Box2D() : nullptr);
	m_scaleLogic = std::make_unique<GravityableScaleLogic>(*Owner());
	m_rotateLogic = std::make_unique<GravityableRotateLogic>(*Owner());
	m_movement = std::make_unique<GravityFallMovement>(*Owner(), *this);
}

std::vector<CastHit> FblGravityable::GetLandedAreaCandidates(int castLayer, int, Vector2 offset) {
	constexpr float castLength = 20;
	BoxCollider2D* box = m_bottomPart.Box2D();
	if (!box || !IsActive()) return {}; // an inactive one is for what doesn't fall: balloons
	bool isPushedUp = offset.y < 0;
	Vector2 origin = box->Object().Position().XY() + Vector2{-offset.x, isPushedUp ? 0 : BoardFront};
	return BoxCast(origin, Collider2DExtensions::Size(*box), {0, isPushedUp ? 1.0f : -1.0f}, castLength, castLayer);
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
	PlaySound(Has(type, ShallowWaterSurface)   ? Constants::DefaultLandedWaterSound
			: Has(type, Constants::MudSurface) ? "mud"
											   : m_landedSfx);
}
void FblGravityable::PlayLowLandedSfx(const std::string& type) {
	if (!Has(type, Constants::MudSurface) && !Has(type, ShallowWaterSurface)) PlaySound(m_landedLowerSfx);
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
	IsJumpReleasing = false;
	GameController()->GravOrStickDecider().Decide(*Owner(), {}, onto, Fall::WithHop);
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
	IsJumpReleasing = true;
	m_whenHopped = std::move(onCompleted);
	tweener.PlayTween(Constants::TwSmallJump);
}

void FblGravityable::HopFrom(Vector2 start) {
	if (!IsJumpReleasing) return;
	Owner()->RootTransform().SetPos(start);
	m_twJump->Play();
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

bool FblGravityable::IsMoving() const { return m_movement && m_movement->Moving(); }
Vector2 FblGravityable::FinalPos() const { return m_movement->FinalPos(); }
Vector2 FblGravityable::FinalScale() const { return m_scaleLogic->DefaultScale; }
float FblGravityable::FinalRot() const { return m_rotateLogic->DefaultRotation; }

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

// ---- Taken from where it rests

void FblObjectParenting::SelfRelease() {
	FblGameController* game = m_owner->GameController();
	if (!game) return;
	game->GetWaterSurfaceController().RemoveFromWaterSurface(*m_owner);
	if (auto* stickable = m_owner->GetFblComponent<FblStickable>()) stickable->ForceStop();
	if (auto* gravityable = m_owner->GetFblComponent<FblGravityable>()) gravityable->ForceStop();
	game->GetLayerController().ToDragLayer(*m_owner);
}

void LetGo(FblObject& object, FblSurfacePart* onto) {
	object.Parenting().SelfRelease();
	object.Motion().OnEndDrag();
	if (auto* gravityable = object.GetFblComponent<FblGravityable>()) gravityable->Jump(onto);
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

COMPONENT(FblGravityable)

} // namespace Kestrane::Fablion
