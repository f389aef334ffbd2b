#include "roleplay/places/stickable.h"
#include "engine/classes.h"
#include "framework/number_ext.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/landing_spot.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/outer_space_area.h"
#include "roleplay/model/game_data_model.h"

namespace Kestrane::Fablion {

// ---- StickableEv

StickableEv::StickableEv(std::string stickEv, std::string stickedEv, Vector2 offset, float rotation,
	StickMode stickMode, bool lockPosAndRotationWhenSticking)
	: BaseReceiverEv(EventScope::Internal, "", ComparisonType::Match, std::move(stickEv), ComparisonType::Match),
	  m_stickMode(stickMode), m_lockPosAndRotationWhenSticking(lockPosAndRotationWhenSticking), m_offset(offset),
	  m_rotation(rotation), m_scaleTo{1, 1}, m_onStickedEv(std::move(stickedEv)) {}

void StickableEv::List(Fields& f) {
	BaseReceiverEv::List(f);
	f("m_stickMode", m_stickMode), f("m_lockPosAndRotationWhenSticking", m_lockPosAndRotationWhenSticking);
	f("m_moveTransform", m_moveTransform), f("m_placeTransform", m_placeTransform), f("m_offset", m_offset);
	f("m_duration", m_duration), f("m_rotation", m_rotation), f("m_scaleTo", m_scaleTo),
		f("m_onStickedEv", m_onStickedEv);
}

// ---- FblStickableCore

void FblStickableCore::Authored(Fields& f) { f("m_stickEvs", m_stickEvs), f("m_stickSound", m_stickSound); }

bool FblStickableCore::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	if (!IsActive() || Owner()->Trashed) return false;
	auto* collision = dynamic_cast<CollisionSenderEv*>(&ev);
	if (!collision || !collision->m_data.m_colliderData || !collision->m_data.m_otherColliderData) return false;
	auto& data = collision->m_data;
	if (data.m_collider->Owner() != Owner()) return false; // the place's object hears it, too, and may fit there itself
	if (Owner()->Tweener().IsTweenPlaying(Constants::TwDestroyScaleDown)) return false; // the place is using it up
	StickableEv* filter = FirstMatch(m_stickEvs, ev, scope);
	if (!filter) return false;
	auto* area = dynamic_cast<FblPlaceColliderPart*>(data.m_otherColliderData->m_unmoveColliderPart.Get());
	FblMoveColliderPart* childArea = data.m_colliderData->m_moveColliderPart;
	if (!area || !childArea || !area->OwnerObject() || area->OwnerObject()->Trashed) return false;
	DoStick(*filter, *area, *childArea);
	return true;
}

void FblStickableCore::DoStick(FblPlaceColliderPart& place, FblMoveColliderPart& part, const BaseSenderEv& whenDone) {
	SceneObject* parts = Owner()->Parts().Trans();
	StickableEv snap("", whenDone.m_eventId, {}, parts ? parts->LocalAngle() : 0, StickMode::Free, false);
	snap.m_duration = -1;
	snap.m_scaleTo = Owner()->RootTransform().LocalScale();
	DoStick(snap, place, part);
}

void FblStickableCore::BeginStick(FblObject& parent) {
	Owner()->IsInAction = parent.IsInAction = true;
	m_isSticking = true;
	if (auto* gravityable = Owner()->GetFblComponent<FblGravityable>()) gravityable->ForceStop();
	Owner()->Tweener().StopRotateTweens();
	Owner()->Tweener().StopScaleTweens();
}

void FblStickableCore::OnStickDone(
	FblPlaceColliderPart& parentArea, FblMoveColliderPart&, const StickableSenderEv& evToSend) {
	Owner()->IsInAction = false;
	if (parentArea.OwnerObject()) parentArea.OwnerObject()->IsInAction = false;
	m_isSticking = false;
	StickableSenderEv sticked = evToSend;
	UnmoveCollideableData* data = parentArea.GetUnmoveCollideableData();
	bool isOuterSpace = data && data->m_isOuterSpace;
	Ref<FblPlaceColliderPart> area = &parentArea;
	for (IStickedDoneListener* listener : Owner()->ComponentSystem().GetComponents<IStickedDoneListener>())
		if (area) listener->OnSticked(*area);
	if (isOuterSpace) GameController()->GetOuterSpaceController().OnStickDone(*Owner());
	BroadcastEvent(sticked);
}

// A place that things are pushed into must be large enough for them.
bool FblStickableCore::IsValidToCollide(FblPlaceColliderPart& placePart) {
	std::string base = placePart.Object().name;
	std::erase_if(base, [](unsigned char c) { return std::isdigit(c); });
	auto filter = std::ranges::find_if(m_stickEvs, [&](const StickableEv& candidate) {
		return candidate.m_eventId.find("submit") != std::string::npos &&
			candidate.m_eventId.find(base) != std::string::npos;
	});
	if (filter == m_stickEvs.end() || filter->m_stickMode != StickMode::FreeForceIn ||
		!Owner()->GetFblComponent<FblMoveCollider>())
		return true;
	Vector2 size = Owner()->Parts().Size(), room = Collider2DExtensions::Size(*placePart.GetCollider2D());
	return size.x <= room.x && size.y <= room.y;
}

void FblStickableCore::Settle() {
	if (!m_isSticking) return;
	Owner()->RootTransform().SetLocalPos(FinalPos);
	Owner()->RootTransform().SetLocalScale(FinalScale);
	if (SceneObject* parts = Owner()->Parts().Trans()) parts->SetLocalAngle(FinalRot);
}

// ---- FblStickable

// In seconds
static constexpr float TwStickMoveDefaultDuration = 0.22f, TwStickRotationInterval = 0.22f,
					   TwStickScaleInterval = 0.22f;

void FblStickable::AfterInitComponent() {
	FblStickableCore::AfterInitComponent();
	for (auto& filter : m_stickEvs)
		if (filter.m_stickMode == StickMode::TransformToTransform) RecordMoveTransform(filter.m_moveTransform);
}

Vector2 FblStickable::RecordMoveTransform(SceneObject* moveTrans) {
	if (!moveTrans) return {};
	if (!m_stickedTransformNormalizedPos.Has(moveTrans))
		m_stickedTransformNormalizedPos[moveTrans] = moveTrans->LocalPosition().XY();
	return m_stickedTransformNormalizedPos[moveTrans];
}

void FblStickable::DoStick(StickableEv& ev, FblPlaceColliderPart& place, FblMoveColliderPart& part) {
	if (!GameController()) return;
	if (ev.m_scaleTo.Length() < 1e-5f) ev.m_scaleTo = Owner()->RootTransform().LocalScale(); // and for later sticks
	StickableEv how = ev; // listeners may add others meanwhile
	DropRunningStick();
	BeginStick(*place.OwnerObject());
	m_place = &place, m_part = &part, m_whenDone = how.m_onStickedEv;
	m_isLockPosAndRot = how.m_lockPosAndRotationWhenSticking;
	PlaySound(m_stickSound);

	Vector2 target = ChangeParent(how, place, part);
	bool isSnap = how.m_stickMode == StickMode::Free && how.m_duration < 0;
	if (!m_isLockPosAndRot && !isSnap) TurnParts();
	float glide = Approximately(how.m_duration, 0) ? TwStickMoveDefaultDuration : std::max(how.m_duration, 0.0f);
	OnStickMove(target, glide, how.m_offset);
	OnStickRotation(how.m_rotation);
	OnStickScaleTo(how.m_scaleTo);
	FinishWhenThere();
}

// Returns where it comes to rest, in the place's own space: that may be tilted, and on its way.
Vector2 FblStickable::ChangeParent(StickableEv& how, FblPlaceColliderPart& place, FblMoveColliderPart& part) {
	Vector2 middle = GameController()->GetCollisionController().GetStickablePos(place), offset, at;
	bool isFree = how.m_stickMode == StickMode::Free || how.m_stickMode == StickMode::FreeForceIn;
	if (isFree) {
		at = Owner()->RootTransform().Pos();
		BoxCollider2D* box = how.m_moveTransform ? how.m_moveTransform->Get<BoxCollider2D>() : nullptr;
		if (!box) box = part.GetCollider2D();
		if (how.m_stickMode == StickMode::FreeForceIn && box) at += GetForceInMove(*box, place);
	} else {
		offset = GetOffsetBasedOnStickMode(how, place, part);
		at = middle - offset;
	}
	LandingSpot spot = FindLandingSpot(*Owner(), at + how.m_offset, place);
	if (how.m_stickMode == StickMode::BottomCenterToParent) how.m_offset.y += spot.rise;
	GameController()->GetLayerController().ChangeParent(*Owner(), place.Object(), spot.index);
	return isFree || m_isLockPosAndRot ? ToParent(at) : ToParent(middle) - offset;
}

// In a tilted place it comes to sit as the place does.
void FblStickable::TurnParts() {
	auto& transform = Owner()->RootTransform();
	SceneObject* parts = Owner()->Parts().Trans();
	if (!parts) return;
	parts->SetLocalAngle(parts->LocalAngle() + transform.LocalRotation());
	transform.SetLocalRotation(0);
}

// A new stick in the middle of another: the old glides go, and the first place is free again.
void FblStickable::DropRunningStick() {
	if (m_isSticking && m_place && m_place->OwnerObject()) m_place->OwnerObject()->IsInAction = false;
	m_tweenMove = m_tweenScale = nullptr;
	m_tweenRotation = nullptr;
}

void FblStickable::ForceStop() {
	if (!m_isSticking) return;
	DropRunningStick();
	m_isSticking = m_isLockPosAndRot = Owner()->IsInAction = false;
}

std::optional<Vector2> FblStickable::RestIn(
	FblPlaceColliderPart& place, FblMoveColliderPart& part, const std::string& event) {
	auto stick = std::ranges::find(m_stickEvs, event, &StickableEv::m_eventId);
	if (stick == m_stickEvs.end() || stick->m_stickMode == StickMode::Free ||
		stick->m_stickMode == StickMode::FreeForceIn)
		return std::nullopt;
	return GameController()->GetCollisionController().GetStickablePos(place) + stick->m_offset -
		GetOffsetBasedOnStickMode(*stick, place, part);
}

Vector2 FblStickable::ToParent(Vector2 world) const {
	return Owner()->RootTransform().GetParent()->PointToLocal(world);
}

Vector2 FblStickable::GetOffsetBasedOnStickMode(
	const StickableEv& how, FblPlaceColliderPart& place, FblMoveColliderPart& part) {
	switch (how.m_stickMode) {
	case StickMode::ColliderCenterToParent: return Owner()->Object().PointToLocal(part.Object().Position().XY());
	case StickMode::BottomCenterToParent:
		return Owner()->Bottom() ? Owner()->Bottom()->NormalizedBottomPos() : Vector2();
	case StickMode::TransformToTransform: {
		Vector2 own = RecordMoveTransform(how.m_moveTransform);
		SceneObject* parts = place.OwnerObject()->Parts().Trans();
		bool isPart = !how.m_placeTransform.empty() && how.m_placeTransform != place.Object().name;
		SceneObject* target = parts && isPart ? parts->Find(how.m_placeTransform) : nullptr;
		return target ? own - target->LocalPosition().XY() : own;
	}
	default: return {};
	}
}

// How far the child must move to lie inside the place; too large a child is centred.
Vector2 FblStickable::GetForceInMove(BoxCollider2D& child, FblPlaceColliderPart& place) const {
	using namespace Collider2DExtensions;
	BoxCollider2D& room = *place.GetCollider2D();
	auto push = [](float min, float max, float roomMin, float roomMax) {
		if (roomMax - roomMin < max - min) return (roomMin + roomMax - min - max) / 2;
		return min < roomMin ? roomMin - min : max > roomMax ? roomMax - max : 0;
	};
	return {push(WorldLeftBorder(child), WorldRightBorder(child), WorldLeftBorder(room), WorldRightBorder(room)),
		push(WorldBottomBorder(child), WorldTopBorder(child), WorldBottomBorder(room), WorldTopBorder(room))};
}

void FblStickable::OnStickMove(Vector2 target, float duration, Vector2 offset) {
	auto& transform = Owner()->RootTransform();
	if (m_isLockPosAndRot) {
		FblObject& holder = *m_place->OwnerObject();
		SceneObject& parts = holder.Parts().Trans() ? *holder.Parts().Trans() : holder.Object();
		FinalPos = parts.PointToLocal(m_place->Object().PointToWorld(target));
	} else {
		FinalPos = target += offset;
	}
	if (Approximately(duration, 0)) return transform.SetLocalPos(target);
	m_tweenMove =
		std::make_shared<InterpolationVec2>(Timing(duration, 0, Easing::InQuad), transform.LocalPos(), target, true);
	m_tweenMove->OnLerp([this](Vector2 pos) { Owner()->RootTransform().SetLocalPos(pos); });
}

void FblStickable::OnStickRotation(float target) {
	FinalRot = target;
	SceneObject* parts = Owner()->Parts().Trans();
	if (!parts || parts->LocalAngle() == target) return;
	float start = parts->LocalAngle(), turn = TurnOf(target - start); // the short way round
	m_tweenRotation = std::make_shared<InterpolationFloat>(
		Timing(TwStickRotationInterval), start, start + (turn > 180 ? turn - 360 : turn), true);
	m_tweenRotation->OnLerp([parts = Ref(parts)](float angle) {
		if (parts) parts->SetLocalAngle(angle);
	});
}

void FblStickable::OnStickScaleTo(Vector2 target) {
	FinalScale = target;
	Vector2 start = Owner()->RootTransform().LocalScale();
	if (Distance(start, target) < 1e-5f) return;
	m_tweenScale = std::make_shared<InterpolationVec2>(Timing(TwStickScaleInterval), start, target, true);
	m_tweenScale->OnLerp([this](Vector2 scale) { Owner()->RootTransform().SetLocalScale(scale); });
}

template <class T> static void Advance(std::shared_ptr<T>& tween, float dt) {
	if (!tween) return;
	tween->Run(dt);
	if (!tween->IsRunning()) tween = nullptr;
}

void FblStickable::LateUpdateComponent(float dt) {
	if (!m_isSticking) return;
	if (m_isLockPosAndRot) Owner()->RootTransform().SetRotation(0);
	Advance(m_tweenMove, dt);
	Advance(m_tweenRotation, dt);
	Advance(m_tweenScale, dt);
	FinishWhenThere();
}

void FblStickable::FinishWhenThere() {
	if (m_tweenMove || m_tweenRotation || m_tweenScale || !m_place || !m_part) return;
	m_isLockPosAndRot = false;
	OnStickDone(*m_place, *m_part, StickableSenderEv(m_whenDone)); // listeners may begin the next one
}

void FitInto(FblObject& piece, const std::string& places, const std::string& event, const std::string& sticked) {
	auto* stickable = piece.GetFblComponent<FblStickableCore>();
	auto* mover = piece.GetFblComponent<FblMoveCollider>();
	if (!stickable || !mover || !mover->Part()) return;
	mover->m_collisionTriggers.emplace_back(
		mover->Part()->Object().name, places, event, ComparisonType::StartsWith, "", 0.0f, false);
	stickable->m_stickEvs.emplace_back(
		SubmitEvent(event), sticked, Vector2(), 0.0f, StickMode::ObjectCenterToParent, false);
}

COMPONENT(FblStickable)

} // namespace Kestrane::Fablion
