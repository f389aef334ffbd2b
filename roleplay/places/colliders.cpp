#include "roleplay/places/colliders.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/own_tree.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

bool IsSeat(const std::string& place) { return place.starts_with(Constants::ColliderPlaceChair); }
bool IsBed(const std::string& place) { return place.starts_with("Bed"); }
bool IsHand(const std::string& place) {
	return place == Constants::ColliderLeftHandName || place == Constants::ColliderRightHandName;
}

void MoveCollideableData::List(Fields& f) {
	f("m_moveColliderPart", m_moveColliderPart), f("m_objectType", m_objectType);
}

void UnmoveCollideableData::List(Fields& f) {
	f("m_isBottomScreenBorder", m_isBottomScreenBorder), f("m_maxFblObjectChild", m_maxFblObjectChild);
	f("m_makesRoom", m_makesRoom), f("m_apart", m_apart);
	f("m_onlyAccepted", m_onlyAccepted), f("m_notAccepted", m_notAccepted),
		f("m_surfaceCenterLanded", m_surfaceCenterLanded);
	f("m_unmoveColliderPart", m_unmoveColliderPart), f("m_isWaterSurface", m_isWaterSurface),
		f("m_hasFront", m_hasFront), f("m_isForPeople", m_isForPeople), f("m_isOuterSpace", m_isOuterSpace);
	f("m_waterColor", m_waterColor), f("m_shadeColor", m_shadeColor);
}

// ---- Parts

void FblCollideablePart::InitCollideablePart(FblCollideable& collideable, CollideableData&) {
	m_collider2D = Object().Get<BoxCollider2D>();
	m_fblCollideable = &collideable;
}

void FblMoveColliderPart::Authored(Fields& f) { f("m_moveColliderSubPart", m_moveColliderSubPart); }

void FblMoveColliderPart::InitCollideablePart(FblCollideable& collideable, CollideableData& data) {
	FblCollideablePart::InitCollideablePart(collideable, data);
	for (FblMoveColliderSubPart* subPart : m_moveColliderSubPart)
		if (subPart) subPart->InitFblMoveColliderSubPart(*this);
}

FblMoveCollider* FblMoveColliderPart::GetFblMoveCollider() const {
	return dynamic_cast<FblMoveCollider*>(GetFblCollideable());
}

MoveCollideableData* FblMoveColliderPart::GetMoveCollideableData() const {
	FblMoveCollider* collider = GetFblMoveCollider();
	return collider ? &collider->m_moveCollideableData : nullptr;
}

OnCollideData FblMoveColliderPart::CollideData(const FblUnmoveColliderPart& place) const {
	return {
		GetFblMoveCollider(), GetMoveCollideableData(), place.GetFblUnmoveCollider(), place.GetUnmoveCollideableData()};
}

CollisionData* FblMoveColliderPart::RuleFor(const FblUnmoveColliderPart& place) const {
	FblMoveCollider* collider = GetFblMoveCollider();
	return collider ? collider->FirstMatchingRule(CollideData(place)) : nullptr;
}

void FblMoveColliderPart::TouchBegan(Collider2D& other) {
	if (FblMoveCollider* collider = GetFblMoveCollider()) collider->OnDragCollided(*this, other);
}
void FblMoveColliderPart::TouchEnded(Collider2D& other) {
	if (FblMoveCollider* collider = GetFblMoveCollider()) collider->OnDragExitCollided(*this, other);
}
void FblMoveColliderPart::OnSubPartColEnter(FblMoveColliderSubPart& subpart, Collider2D& otherArea) {
	if (FblMoveCollider* collider = GetFblMoveCollider()) collider->OnSubPartColEnter(subpart, otherArea);
}
void FblMoveColliderPart::OnSubPartColExit(FblMoveColliderSubPart& subpart, Collider2D& otherArea) {
	if (FblMoveCollider* collider = GetFblMoveCollider()) collider->OnSubPartColExit(subpart, otherArea);
}

void FblMoveColliderPart::SetTrigger(bool isTrigger) {
	if (GetCollider2D()) GetCollider2D()->isTrigger = isTrigger;
	for (FblMoveColliderSubPart* subPart : m_moveColliderSubPart)
		if (subPart && subPart->GetCollider2D()) subPart->GetCollider2D()->isTrigger = isTrigger;
}

void FblMoveColliderPart::SetEnable(bool isEnable) {
	if (GetCollider2D()) GetCollider2D()->SetEnabled(isEnable);
	for (FblMoveColliderSubPart* subPart : m_moveColliderSubPart)
		if (subPart && subPart->GetCollider2D()) subPart->GetCollider2D()->SetEnabled(isEnable);
}

void FblMoveColliderSubPart::InitFblMoveColliderSubPart(FblMoveColliderPart& colliderPart) {
	m_colliderPart = &colliderPart;
	m_collider2D = Object().Get<BoxCollider2D>();
	m_isFoot = Object().name == "FootColArea";
}
void FblMoveColliderSubPart::TouchBegan(Collider2D& other) {
	if (m_colliderPart) m_colliderPart->OnSubPartColEnter(*this, other);
}
void FblMoveColliderSubPart::TouchEnded(Collider2D& other) {
	if (m_colliderPart) m_colliderPart->OnSubPartColExit(*this, other);
}

void FblUnmoveColliderPart::Authored(Fields& f) { f("m_alwaysEnabled", m_alwaysEnabled); }
FblUnmoveCollider* FblUnmoveColliderPart::GetFblUnmoveCollider() const {
	return dynamic_cast<FblUnmoveCollider*>(GetFblCollideable());
}

UnmoveCollideableData* FblUnmoveColliderPart::GetUnmoveCollideableData() const {
	FblUnmoveCollider* collider = GetFblUnmoveCollider();
	if (collider)
		for (auto& data : collider->m_unmoveCollideableData)
			if (data.m_unmoveColliderPart == this) return &data;
	return nullptr;
}

FblObject* FblUnmoveColliderPart::OwnerObject() const {
	return GetFblCollideable() ? GetFblCollideable()->Owner() : nullptr;
}

std::vector<FblObject*> FblUnmoveColliderPart::Held(const FblObject* exceptFor) const {
	std::vector<FblObject*> held;
	for (auto& child : Object().Children())
		if (auto* object = child->Get<FblObject>(); object && object != exceptFor && object->IsSetUp())
			held.push_back(object);
	return held;
}

bool FblUnmoveColliderPart::IsFblObjectChildFull(const FblObject* next) const {
	UnmoveCollideableData* data = GetUnmoveCollideableData();
	return data && data->m_maxFblObjectChild > 0 && int(Held(next).size()) >= data->m_maxFblObjectChild;
}

void FblPlaceColliderPart::Authored(Fields& f) {
	FblUnmoveColliderPart::Authored(f);
	f("m_surfacePart", m_surfacePart), f("m_isSurfaceColForChar", m_isSurfaceColForChar);
}

void FblPlaceColliderPart::InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData) {
	FblUnmoveColliderPart::InitCollideablePart(collideable, collideableData);
	m_isOverSurface = Object().name.ends_with(Constants::SurfaceColliderName);
	m_isGarbage = Object().name == Constants::ColliderGarbage;
}

// ---- Components

void FblCollideable::InitComponent() { InitCollideable(); }

void FblMoveCollider::Authored(Fields& f) {
	f("m_moveCollideableData", m_moveCollideableData), f("m_collisionTriggers", m_collisionTriggers);
}

FblCollisionController* FblMoveCollider::CollisionController() const {
	return Controller() ? &Controller()->GetCollisionController() : nullptr;
}

void FblMoveCollider::InitComponent() {
	FblCollideable::InitComponent();
	if (auto* collisions = CollisionController())
		FblColliderRuntimeColAdder(*this, *Owner(), collisions->CommonObjectColDataChecker());
}

void FblMoveCollider::InitCollideable() {
	FblMoveColliderPart* part = m_moveCollideableData.m_moveColliderPart;
	if (!part) return;
	m_moveCollideableData.InitCollideableData(part->Object().name);
	part->InitCollideablePart(*this, m_moveCollideableData);
}

// Only the dragged object's own parts make contacts, and never with the object itself.
void FblMoveCollider::OnDragCollided(FblMoveColliderPart& part, Collider2D& otherObj) {
	FblObject* dragged = CollisionController() ? CollisionController()->DraggedObj() : nullptr;
	if (dragged && dragged == Owner() && dragged != otherObj.Object().GetAbove<FblObject>())
		CollisionController()->OnDragCollidedEnter(part, otherObj);
}

void FblMoveCollider::OnDragExitCollided(FblMoveColliderPart& part, Collider2D& otherObj) {
	auto* collisions = CollisionController();
	if (collisions && collisions->DraggedObj() != otherObj.Object().GetAbove<FblObject>())
		collisions->OnDragCollidedExit(part, otherObj);
}

void FblMoveCollider::OnSubPartColEnter(FblMoveColliderSubPart& subpart, Collider2D& otherArea) {
	if (CollisionController()) CollisionController()->OnSubPartColEnter(subpart, otherArea);
}
void FblMoveCollider::OnSubPartColExit(FblMoveColliderSubPart& subpart, Collider2D& otherArea) {
	if (CollisionController()) CollisionController()->OnSubPartColExit(subpart, otherArea);
}

CollisionData* FblMoveCollider::FirstMatchingRule(const OnCollideData& collideData) {
	auto rule =
		std::ranges::find_if(m_collisionTriggers, [&](auto& candidate) { return candidate.Matches(collideData); });
	return rule == m_collisionTriggers.end() ? nullptr : &*rule;
}

FblMoveColliderPart* MovePartOf(const FblObject& thing) {
	auto* mover = thing.GetFblComponent<FblMoveCollider>();
	return mover ? mover->Part() : nullptr;
}

bool FblMoveCollider::HasType(ObjectType type) const {
	return CollisionController() &&
		CollisionController()->CommonObjectColDataChecker().CheckInheritance(m_moveCollideableData.m_objectType, type);
}

// Everybody hears the rule's event; the place's object hears it once more, as its own.
void FblMoveCollider::SendEvent(
	CollisionData& colData, const OnCollideData& collisionData, const std::string& collisionType) {
	CollisionSenderEv ev(BaseSenderEv(colData.m_senderEv.m_eventId + "_" + collisionType), collisionData);
	Ref<FblCollideable> own = collisionData.m_collider, others = collisionData.m_otherCollider;
	Ref<FblObject> self = Owner();
	BroadcastEvent(ev);
	FblCollideable* other = own && own->Owner() == self ? others : own;
	if (other && other->Owner()) other->Owner()->OnReceiveEvent(ev, EventScope::Internal);
}

void FblUnmoveCollider::Authored(Fields& f) { f("m_unmoveCollideableData", m_unmoveCollideableData); }

void FblUnmoveCollider::InitComponent() {
	FblCollideable::InitComponent();
	ClearAllDisabler();
}

void FblUnmoveCollider::InitCollideable() {
	for (auto& data : m_unmoveCollideableData) {
		if (!data.m_unmoveColliderPart) continue;
		data.InitCollideableData(data.m_unmoveColliderPart->Object().name);
		if (data.m_surfaceCenterLanded) data.m_maxFblObjectChild = std::max(data.m_maxFblObjectChild, 1);
		data.m_unmoveColliderPart->InitCollideablePart(*this, data);
	}
}

UnmoveCollideableData* FblUnmoveCollider::DataOf(const Collider2D& collider) {
	for (auto& data : m_unmoveCollideableData)
		if (data.m_unmoveColliderPart && data.m_unmoveColliderPart->GetCollider2D() == &collider) return &data;
	return nullptr;
}

void FblUnmoveCollider::AddDisabler(IUnmoveColliderDisabler& disabler, bool clearWhenStartDrag) {
	for (auto& data : m_disablers)
		if (data.m_disabler == &disabler) return;
	m_disablers.push_back({&disabler, clearWhenStartDrag});
}

void FblUnmoveCollider::RemoveDisabler(IUnmoveColliderDisabler& disabler) {
	std::erase_if(m_disablers, [&](auto& data) { return data.m_disabler == &disabler; });
}

void FblUnmoveCollider::ClearOnStartDrag() {
	std::erase_if(m_disablers, [](auto& data) { return data.m_clearWhenStartDrag; });
}

bool FblUnmoveCollider::IsAccessible() const {
	return IsActive() && std::ranges::none_of(m_disablers, [](auto& data) { return data.m_disabler.Get(); });
}

void FblPlaceCollider::Authored(Fields& f) {
	FblUnmoveCollider::Authored(f);
	f("m_lowPriority", m_lowPriority);
}

// ---- Blocking

void BlockPlaces(FblObject& object, IUnmoveColliderDisabler& disabler, bool isBlocked, bool clearWhenStartDrag) {
	for (FblUnmoveCollider* collider : object.ComponentSystem().UnmoveCollider()) {
		if (!collider) continue;
		if (isBlocked) collider->AddDisabler(disabler, clearWhenStartDrag);
		else collider->RemoveDisabler(disabler);
	}
}

void BlockHeldPlaces(FblObject& object, IUnmoveColliderDisabler& disabler, bool isBlocked) {
	object.Parenting().TraverseChilds([&](FblObject& held) { BlockPlaces(held, disabler, isBlocked); });
}

void BlockBehind(FblUnmoveCollider& covered, IUnmoveColliderDisabler& disabler, bool isBlocked) {
	if (isBlocked) covered.AddDisabler(disabler, false); // a shut box is carried about, too
	else covered.RemoveDisabler(disabler);
	covered.Owner()->Parenting().Loop([&](FblObject& held) {
		for (auto& place : covered.m_unmoveCollideableData) {
			SceneObject* at = place.m_unmoveColliderPart ? &place.m_unmoveColliderPart->Object() : nullptr;
			if (!at || held.RootTransform().GetParent() != at) continue;
			BlockPlaces(held, disabler, isBlocked);
			BlockHeldPlaces(held, disabler, isBlocked);
		}
	});
}

void FblUnmoveColliderDisabler::Authored(Fields& f) { f("m_onDisable", m_onDisable), f("m_onEnable", m_onEnable); }

bool FblUnmoveColliderDisabler::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	bool isDisable = FirstMatch(m_onDisable, ev, scope);
	if (!isDisable && !FirstMatch(m_onEnable, ev, scope)) return false;
	SetDisable(isDisable);
	return true;
}

// An object without places of its own blocks nothing, not even those of what it holds.
void FblUnmoveColliderDisabler::SetDisable(bool isDisable) {
	if (Owner()->ComponentSystem().UnmoveCollider().empty()) return;
	BlockPlaces(*Owner(), *this, isDisable, false);
	BlockHeldPlaces(*Owner(), *this, isDisable);
}

COMPONENT(FblMoveColliderPart)
COMPONENT(FblMoveColliderSubPart)
COMPONENT(FblPlaceColliderPart)
COMPONENT(FblMoveCollider)
COMPONENT(FblPlaceCollider)
COMPONENT(FblUnmoveColliderDisabler)

} // namespace Kestrane::Fablion
