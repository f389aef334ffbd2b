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
	FblObject &object = *Owner(), &parent = *place.OwnerObject();
	auto& transform = object.RootTransform();
	if (ev.m_scaleTo.Length() < 1e-5f) ev.m_scaleTo = transform.LocalScale(); // and stays so for later sticks
	StickableEv how = ev;                                                     // listeners may add others meanwhile
	DropRunningStick();
	BeginStick(parent);
	m_stickParent = &parent;
	PlaySound(m_stickSound);
	m_isLockPosAndRot = how.m_lockPosAndRotationWhenSticking;
	m_totalTweenDone = 0;

	auto changeParent = [&](Vector2 at) {
		LandingSpot spot = FindLandingSpot(object, at, place);
		if (how.m_stickMode == StickMode::BottomCenterToParent) how.m_offset.y += spot.rise;
		GameController()->GetLayerController().ChangeParent(object, place.Object(), spot.index);
	};
	Vector2 target; // in the place's own space: that may be tilted, and on its way
	if (how.m_stickMode == StickMode::Free || how.m_stickMode == StickMode::FreeForceIn) {
		Vector2 at = transform.Pos();
		BoxCollider2D* box = how.m_moveTransform ? how.m_moveTransform->Get<BoxCollider2D>() : nullptr;
		if (!box) box = part.GetCollider2D();
		if (how.m_stickMode == StickMode::FreeForceIn && box) at += GetForceInMove(*box, place);
		changeParent(at);
		target = ToParent(at);
	} else {
		Vector2 middle = GameController()->GetCollisionController().GetStickablePos(place);
		Vector2 offset = GetOffsetBasedOnStickMode(how, place, part);
		changeParent(middle - offset);
		target = m_isLockPosAndRot ? ToParent(middle - offset) : ToParent(middle) - offset;
	}

	Done onDone = [this, area = Ref(&place), moved = Ref(&part), whenDone = how.m_onStickedEv] {
		if (++m_totalTweenDone > 2 && area && moved) OnStickDone(*area, *moved, whenDone);
	};
	SceneObject* parts = object.Parts().Trans();
	bool isSnap = how.m_stickMode == StickMode::Free && how.m_duration < 0;
	if (parts && !m_isLockPosAndRot && !isSnap) { // in a tilted place it comes to sit as the place does
		parts->SetLocalAngle(parts->LocalAngle() + transform.LocalRotation());
		transform.SetLocalRotation(0);
	}
	float glide = Approximately(how.m_duration, 0) ? TwStickMoveDefaultDuration : std::max(how.m_duration, 0.0f);
	OnStickMove(place, transform.LocalPos(), target, glide, how.m_offset, onDone);
	OnStickRotation(parts ? parts->LocalAngle() : how.m_rotation, how.m_rotation, TwStickRotationInterval, onDone);
	OnStickScaleTo(transform.LocalScale(), how.m_scaleTo, TwStickScaleInterval, onDone);
}

// A new stick in the middle of another: the old glides go, and the first place is free again.
void FblStickable::DropRunningStick() {
	if (m_isSticking && m_stickParent) m_stickParent->IsInAction = false;
	m_tweenMove = m_tweenScale = nullptr;
	m_tweenRotation = nullptr;
	m_whenMoved = m_whenScaled = m_whenTurned = nullptr;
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

void FblStickable::OnStickMove(FblPlaceColliderPart& place, Vector2 posStart, Vector2 posTarget, float duration,
	Vector2 moveOffset, const Done& onDone) {
	if (m_isLockPosAndRot) {
		SceneObject* parts = place.OwnerObject()->Parts().Trans();
		FinalPos =
			(parts ? *parts : place.OwnerObject()->Object()).PointToLocal(place.Object().PointToWorld(posTarget));
	} else {
		posTarget += moveOffset;
		FinalPos = posTarget;
	}
	if (Approximately(duration, 0)) {
		Owner()->RootTransform().SetLocalPos(posTarget);
		return onDone();
	}
	m_tweenMove = std::make_shared<InterpolationVec2>(Timing(duration, 0, Easing::InQuad), posStart, posTarget, true);
	m_tweenMove->OnLerp([this](Vector2 pos) { Owner()->RootTransform().SetLocalPos(pos); });
	m_whenMoved = onDone;
}

void FblStickable::OnStickRotation(float start, float target, float duration, const Done& onDone) {
	FinalRot = target;
	SceneObject* parts = Owner()->Parts().Trans();
	if (start == target || !parts) return onDone();
	float turn = TurnOf(target - start); // the short way round
	m_tweenRotation =
		std::make_shared<InterpolationFloat>(Timing(duration), start, start + (turn > 180 ? turn - 360 : turn), true);
	m_tweenRotation->OnLerp([parts = Ref(parts)](float angle) {
		if (parts) parts->SetLocalAngle(angle);
	});
	m_whenTurned = onDone;
}

void FblStickable::OnStickScaleTo(Vector2 start, Vector2 target, float duration, const Done& onDone) {
	FinalScale = target;
	if (Distance(start, target) < 1e-5f) return onDone();
	m_tweenScale = std::make_shared<InterpolationVec2>(Timing(duration), start, target, true);
	m_tweenScale->OnLerp([this](Vector2 scale) { Owner()->RootTransform().SetLocalScale(scale); });
	m_whenScaled = onDone;
}

// Runs one movement; once its last step was reported, it is over.
template <class T> void FblStickable::Advance(std::shared_ptr<T>& tween, Done& whenDone, float dt) {
	auto running = tween; // the end of one stick may start another
	if (!running) return;
	running->Run(dt);
	if (running->IsRunning() || running != tween) return;
	tween = nullptr;
	if (auto done = std::exchange(whenDone, nullptr)) done();
}

void FblStickable::LateUpdateComponent(float dt) {
	if (!m_isSticking) return;
	if (m_isLockPosAndRot) Owner()->RootTransform().SetRotation(0);
	Advance(m_tweenMove, m_whenMoved, dt);
	Advance(m_tweenRotation, m_whenTurned, dt);
	Advance(m_tweenScale, m_whenScaled, dt);
}

void FblStickable::OnStickDone(
	FblPlaceColliderPart& parentArea, FblMoveColliderPart& childArea, const StickableSenderEv& evToSend) {
	m_totalTweenDone = 0;
	m_isLockPosAndRot = false;
	FblStickableCore::OnStickDone(parentArea, childArea, evToSend);
}

COMPONENT(FblStickable)

} // namespace Kestrane::Fablion
