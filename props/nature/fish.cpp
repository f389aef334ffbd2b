#include "props/nature/fish.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "framework/string_ext.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/stickable.h"
#include <numbers>

namespace Kestrane::Fablion {

static constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

void FblFish::Authored(Fields& f) {
	f("m_bodyPart", m_bodyPart), f("m_allowHorizontal", m_allowHorizontal), f("m_movementSpeed", m_movementSpeed);
	f("m_reselectDelay", m_reselectDelay), f("m_maxPulseRange", m_maxPulseRange), f("m_pulsePeriode", m_pulsePeriode);
	f("m_bubbles", m_bubbles), f("m_fins", m_fins);
	f("m_mouthPosition", m_mouthPosition), f("m_realMouth", m_realMouth), f("m_reverse", m_reverse);
}

void FblFish::InitComponent() {
	m_ctr = m_reselectDelay.Pick();
	m_rad = RandomFloat(-1, 1) * FullTurn;
	SceneObject* parts = Owner()->Parts().Trans();
	m_fishContainer = parts ? parts->FindChild("FishContainer") : nullptr;
	m_stickedToDeepWaterArea.m_eventId = "ev_sticked_ColPart_DeepWaterPlaceColliderPart";
	SetupBubbleCollider();
}

void FblFish::AfterInitComponent() {
	FblMoveColliderPart* part = MovePartOf(*Owner());
	m_collisionArea = part ? part->GetCollider2D() : nullptr;
}

void FblFish::OnStartGame() {
	SceneObject* parent = Owner()->RootTransform().GetParent();
	auto* place = parent ? parent->Get<FblPlaceColliderPart>() : nullptr;
	bool isWater = place && StringExt::Contains(parent->name, Constants::ColliderDeepWater);
	for (ParticleSystem* bubbles : m_bubbles)
		if (bubbles) bubbles->playsAtStart = false;
	if (isWater) {
		SetDeepWaterArea(place->GetCollider2D());
		PlayBubble();
	} else {
		m_rad = 0;
		StopBubble();
	}
}

// ---- Into the water, and out

void FblFish::SetDeepWaterArea(BoxCollider2D* area) {
	m_deepWaterArea = area;
	SetupBubbleCollider();
}

void FblFish::SetupBubbleCollider() {
	for (ParticleSystem* bubbles : m_bubbles)
		if (bubbles) bubbles->onlyIn = m_deepWaterArea;
}

void FblFish::OnPlaceSubmit(const ColliderTriggerData& contact) {
	if (contact.collidedPart2 && contact.place.find(Constants::ColliderDeepWater) != std::string::npos)
		OnColDeepWater(*contact.collidedPart2);
}

// Also in a net.
void FblFish::OnExitPlace(const ColliderTriggerData& contact) {
	if (m_deepWaterArea && contact.collidedPart2->GetCollider2D() == m_deepWaterArea) OnStartDrag();
}

void FblFish::OnColDeepWater(FblUnmoveColliderPart& newDeepWaterArea) {
	PlaySound("fish_to_water");
	SetDeepWaterArea(newDeepWaterArea.GetCollider2D());
	UnmoveCollideableData* data = newDeepWaterArea.GetUnmoveCollideableData();
	if (GameController() && data)
		GameController()->GetWaterSurfaceController().AddDeepWaterMaterial(*Owner(), data->m_waterColor);
}

static FblPlaceColliderPart* DeepWaterOf(FblObject& pool) {
	for (FblUnmoveColliderPart* part : pool.ComponentSystem().UnmoveColliderPart())
		if (part && StringExt::Contains(part->Object().name, Constants::ColliderDeepWater))
			return dynamic_cast<FblPlaceColliderPart*>(part);
	return nullptr;
}

// What fell onto water dives into it.
void FblFish::OnLanded(FblSurfacePart& surface) {
	FblPlaceColliderPart* water =
		surface.GetUnmoveCollideableData()->m_isWaterSurface ? DeepWaterOf(*surface.OwnerObject()) : nullptr;
	auto* stickable = Owner()->GetFblComponent<FblStickableCore>();
	FblMoveColliderPart* part = MovePartOf(*Owner());
	if (!water || !stickable || !part || !stickable->IsValidToCollide(*water)) return;
	Owner()->Parenting().SelfRelease();
	OnColDeepWater(*water);
	StickableEv dive("", m_stickedToDeepWaterArea.m_eventId, {}, 0, StickMode::FreeForceIn, false);
	dive.m_duration = 0.4f;
	stickable->DoStick(dive, *water, *part);
}

bool FblFish::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	if (!IsActive() || !m_stickedToDeepWaterArea.Matches(ev, scope)) return false;
	m_enabled = true;
	m_ctr = m_reselectDelay.Pick();
	m_target.reset();
	PlayBubble();
	AfterStickToWater();
	return true;
}

void FblFish::OnStartDrag() {
	if (m_fishContainer) {
		m_fishContainer->SetLocalScale({1, 1, 1});
		m_fishContainer->SetLocalPosition({});
	}
	m_enabled = false;
	SetDeepWaterArea(nullptr);
	StopBubble();
	m_rad = 0;
	if (GameController()) GameController()->GetWaterSurfaceController().RemoveDeepWaterMaterial(*Owner());
	AfterDragCheck();
}

// ---- Swimming

void FblFish::Settle() {
	if (m_bodyPart) m_bodyPart->SetLocalPosition({m_bodyPart->LocalPosition().x, 0});
}

void FblFish::UpdateComponent(float dt) {
	Vector2 before = Owner()->RootTransform().LocalPos();
	MoveUpdate(dt);
	PulseUpdate(dt);
	TargetingUpdate(dt);
	BeatFins(dt, Distance(before, Owner()->RootTransform().LocalPos()));
}

void FblFish::LateUpdateComponent(float) {
	if (m_realMouth && m_mouthPosition) m_realMouth->SetPosition(m_mouthPosition->Position());
}

void FblFish::LookAlong(float way) {
	if (way != 0 && m_bodyPart) m_bodyPart->SetLocalScale({way > 0 ? 1.0f : -1.0f, 1, 1});
}

void FblFish::MoveUpdate(float dt) {
	if (!m_enabled || !m_deepWaterArea || !m_target) return;
	Vector2 at = Owner()->RootTransform().LocalPos();
	float way = m_target->x - at.x, step = m_movementSpeed * dt;
	LookAlong(m_reverse ? -way : way);
	if (step < std::abs(way)) return Owner()->RootTransform().SetLocalX(at.x + std::copysign(step, way));
	Owner()->RootTransform().SetLocalX(m_target->x);
	m_ctr = m_reselectDelay.Pick();
	m_target.reset();
}

void FblFish::PulseUpdate(float dt) {
	float turn = m_pulsePeriode == 0 ? 0 : FullTurn * dt / m_pulsePeriode;
	if (m_pulsePeriode == 0) m_rad = 0;
	else if (m_enabled && m_deepWaterArea) m_rad = m_rad + turn > FullTurn ? m_rad + turn - FullTurn : m_rad + turn;
	else m_rad -= std::clamp(m_rad, -turn, turn);
	if (!m_bodyPart) return;
	Vector3 at = m_bodyPart->LocalPosition();
	m_bodyPart->SetLocalPosition({at.x, m_maxPulseRange * std::sin(m_rad), at.z});
}

void FblFish::TargetingUpdate(float dt) {
	if (!m_enabled || !m_allowHorizontal || !m_deepWaterArea || m_target) return;
	if (m_ctr > 0) {
		m_ctr -= dt;
		return;
	}
	float middle = m_deepWaterArea->offset.x, half = m_deepWaterArea->size.x / 2;
	float left = middle - half, right = middle + half;
	if (m_collisionArea) {
		left += m_collisionArea->size.x / 2 + m_collisionArea->offset.x;
		right -= m_collisionArea->size.x / 2 - m_collisionArea->offset.x;
	}
	m_target = {left > right ? middle : RandomFloat(left, right), Owner()->RootTransform().LocalPos().y};
}

// Slowly at rest, faster the faster it swims.
void FblFish::BeatFins(float dt, float way) {
	m_finRad = std::fmod(m_finRad + dt * 4 + way * 6, FullTurn);
	for (Fin& fin : m_fins)
		if (fin.m_part) fin.m_part->SetLocalAngle(fin.m_swing * std::sin(m_finRad));
}

COMPONENT(FblFish)

} // namespace Kestrane::Fablion
