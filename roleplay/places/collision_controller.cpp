#include "roleplay/places/collision_controller.h"
#include "engine/layers.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/places/common_object_collisions.h"
#include "roleplay/places/stickable.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

static FblObject* OwnerOf(const FblMoveColliderPart* part) {
	FblMoveCollider* collider = part ? part->GetFblMoveCollider() : nullptr;
	return collider ? collider->Owner() : nullptr;
}

FblCollisionController::FblCollisionController(FblGameController& gameController)
	: m_gameController(&gameController),
	  m_commonObjectColDataChecker(
		  std::make_unique<FblCommonObjectCollisionDataChecker>(gameController.m_commonObjectColData)),
	  m_commonObjCollisionController(
		  std::make_unique<FblCollisionControllerCommonObj>(gameController, *m_commonObjectColDataChecker)) {}

FblCollisionController::~FblCollisionController() = default;

// ---- Who may go where

void FblCollisionController::RetainComponent(IComponent& comp) {
	if (auto* place = dynamic_cast<FblPlaceCollider*>(&comp))
		for (auto& data : place->m_unmoveCollideableData)
			if (data.m_unmoveColliderPart) m_allPlaceColliderParts[comp.Owner()].push_back(data.m_unmoveColliderPart);
	if (auto* checker = dynamic_cast<IMoveColliderChecker*>(&comp))
		m_moveColliderChecker[comp.Owner()].push_back(checker);
	if (auto* checker = dynamic_cast<IObjStickIntoPlaceColChecker*>(&comp))
		m_objStickIntoPlaceChecker[comp.Owner()].push_back(checker);
}

void FblCollisionController::AfterRetainedComponent(IComponent& comp) {
	auto* mover = dynamic_cast<FblMoveCollider*>(&comp);
	if (!mover) return;
	m_fblPlaceColliderPartCandidates[mover]; // also without a candidate yet: a place may come while playing
	for (auto& [owner, parts] : m_allPlaceColliderParts)
		for (FblUnmoveColliderPart* part : parts)
			if (part) AddCandidate(*mover, *part);
}

// Only places that one of its rules can match are switched on while an object is dragged.
void FblCollisionController::AddCandidate(FblMoveCollider& mover, FblUnmoveColliderPart& part) {
	UnmoveCollideableData* data = part.GetUnmoveCollideableData();
	auto* place = dynamic_cast<FblPlaceColliderPart*>(&part);
	if (!data || !place) return;
	auto fits = [&](const CollisionData& rule) {
		return StringExt::Matches(data->ID, rule.m_otherColliderId, rule.m_comparisonOther);
	};
	if (std::ranges::none_of(mover.m_collisionTriggers, fits)) return;
	if (place->IsOverSurface() && !place->m_isSurfaceColForChar && IsPerson(mover.Owner())) return;
	auto& candidates = m_fblPlaceColliderPartCandidates[&mover];
	if (std::ranges::find(candidates, &part, &Ref<FblUnmoveColliderPart>::Get) == candidates.end())
		candidates.push_back(&part);
}

void FblCollisionController::OnAddNewFblObject(FblObject& obj) {
	for (auto& [mover, candidates] : m_fblPlaceColliderPartCandidates)
		if (mover)
			for (FblUnmoveColliderPart* part : obj.ComponentSystem().UnmoveColliderPart()) AddCandidate(*mover, *part);
}

// ---- A drag begins and ends

void FblCollisionController::SetDraggedObj(FblObject* draggedObj) {
	if (!draggedObj) {
		if (m_draggedObj) SetIsTrigger(false); // this ends the touches, and with them the contacts that are left
		m_draggedObj = nullptr;
		return;
	}
	m_draggedObj = draggedObj;
	SetIsTrigger(true);
}

void FblCollisionController::SetIsTrigger(bool isDraggingObj) {
	for (FblMoveCollider* mover : m_draggedObj->ComponentSystem().GetComponents<FblMoveCollider>()) {
		FblMoveColliderPart* part = mover->Part();
		if (part) part->SetTrigger(isDraggingObj);
		if (part && (!isDraggingObj || mover->IsAccessible())) part->SetEnable(isDraggingObj);
		auto* found = m_fblPlaceColliderPartCandidates.Find(mover);
		if (!found) continue;
		for (FblUnmoveColliderPart* place : std::vector(*found)) {
			if (!place || !place->GetCollider2D()) continue;
			bool keepsAsItIs = isDraggingObj ? !place->GetFblUnmoveCollider()->IsAccessible() : place->m_alwaysEnabled;
			if (!keepsAsItIs) place->GetCollider2D()->SetEnabled(isDraggingObj);
		}
	}
}

// ---- Contacts come and go

bool FblCollisionController::IsBottomInDistance(
	FblMoveColliderPart& part1, FblUnmoveColliderPart& part2, float distance) const {
	FblObject* mover = OwnerOf(&part1);
	return mover && distance >= ::Distance(mover->WorldBottomPos(), part2.Object().Position().XY());
}

bool FblCollisionController::ValidToStickObject(FblObject& placeOwner, FblObject& dragged) {
	auto* checkers = m_objStickIntoPlaceChecker.Find(&placeOwner);
	if (checkers)
		for (IObjStickIntoPlaceColChecker* checker : *checkers)
			if (checker && !checker->IsValidStickingObj(dragged)) return false;
	return true;
}

// Offers the touched object's places to onValid until one is taken.
void FblCollisionController::OnColPlacePartValidToDrag(Collider2D& collider2, const OnValid& onValid) {
	FblObject* touched = IsPlaceColliderPart(collider2.Object()) ? collider2.Object().GetAbove<FblObject>() : nullptr;
	if (!touched || !touched->IsSetUp() || !m_draggedObj) return;
	for (FblPlaceCollider* place : touched->ComponentSystem().GetComponents<FblPlaceCollider>()) {
		FblObject* owner = place->Owner();
		UnmoveCollideableData* data = place->DataOf(collider2);
		if (!data || owner->Trashed || !place->IsAccessible() || owner->Motion().IsinMotion()) continue;
		auto* part = dynamic_cast<FblPlaceColliderPart*>(data->m_unmoveColliderPart.Get());
		if (!part || !TakesOneMore(*part, m_draggedObj) || !MayCarry(*part, *m_draggedObj)) continue;
		if (!ValidToStickObject(*owner, *m_draggedObj)) continue;
		if (auto* checkers = m_moveColliderChecker.Find(m_draggedObj))
			for (IMoveColliderChecker* checker : *checkers)
				if (checker && !checker->IsValidToCollide(*part)) return;
		if (onValid(*data, *place)) return;
	}
}

void FblCollisionController::OnDragCollidedEnter(FblMoveColliderPart& part1, Collider2D& collider2) {
	if (!m_draggedObj) return;
	for (auto& contact : m_draggedObjCollidedWith) {
		if (contact.m_colliderPart1 != &part1 || !contact.m_colliderPart2 ||
			contact.m_colliderPart2->GetCollider2D() != &collider2)
			continue;
		float distance = contact.m_needBottomDistance;
		if (distance > 0 && !IsBottomInDistance(part1, *contact.m_colliderPart2, distance))
			OnDragCollidedExit(part1, collider2);
		return;
	}
	OnColPlacePartValidToDrag(collider2, [&](UnmoveCollideableData& data, FblPlaceCollider& place) {
		FblMoveCollider& mover = *part1.GetFblMoveCollider();
		OnCollideData collideData{&mover, part1.GetMoveCollideableData(), &place, &data};
		auto& part2 = dynamic_cast<FblPlaceColliderPart&>(*data.m_unmoveColliderPart);
		CollisionData* rule = mover.FirstMatchingRule(collideData);
		if (!rule) return false;
		if (!rule->m_needSubPartCol.empty()) { // not yet: the next report of the touch tries again
			auto* touching = m_subpartCollisionController.SubPartColList().Find(rule->m_needSubPartCol);
			if (!touching || std::ranges::find(*touching, &collider2, &Ref<Collider2D>::Get) == touching->end())
				return true;
		}
		if (rule->m_usingBottomDistance > 0 && !IsBottomInDistance(part1, part2, rule->m_usingBottomDistance))
			return false;
		if (part2.IsGarbage() && !MayBeThrownAway(*m_draggedObj)) return false;

		AddCollidedWith(part1, part2, rule->m_isTrigger, rule->m_usingBottomDistance);
		CollisionData announced = *rule; // an answer may add rules
		m_commonObjCollisionController->OnColDrag(part1, part2);
		mover.SendEvent(announced, collideData, "drag");
		return true;
	});
}

void FblCollisionController::AddCollidedWith(
	FblMoveColliderPart& part1, FblPlaceColliderPart& part2, bool isTriggerCol, float usingBottomDistance) {
	for (auto& contact : m_draggedObjCollidedWith)
		if (contact.m_colliderPart1 == &part1 && contact.m_colliderPart2 == &part2) return;
	m_draggedObjCollidedWith.push_back({&part1, &part2, isTriggerCol, usingBottomDistance});
}

std::optional<DragCollisionWithOtherData> FblCollisionController::RemoveCollidedWith(
	FblMoveColliderPart& part1, Collider2D& collider2) {
	std::erase_if(
		m_draggedObjCollidedWith, [](auto& contact) { return !contact.m_colliderPart1 || !contact.m_colliderPart2; });
	for (auto contact = m_draggedObjCollidedWith.begin(); contact != m_draggedObjCollidedWith.end(); ++contact) {
		if (contact->m_colliderPart1 != &part1 || contact->m_colliderPart2->GetCollider2D() != &collider2) continue;
		auto removed = *contact;
		m_draggedObjCollidedWith.erase(contact);
		return removed;
	}
	return std::nullopt;
}

void FblCollisionController::OnDragCollidedExit(FblMoveColliderPart& part1, Collider2D& collider2) {
	if (!IsPlaceColliderPart(collider2.Object())) return;
	if (auto contact = RemoveCollidedWith(part1, collider2)) TellExit(part1, *contact->m_colliderPart2);
}

void FblCollisionController::TellExit(FblMoveColliderPart& part, FblPlaceColliderPart& place) {
	CollisionData* rule = part.RuleFor(place);
	if (!rule) return;
	OnCollideData collideData = part.CollideData(place);
	CollisionData announced = *rule;
	m_commonObjCollisionController->OnColDragExit(part, place);
	part.GetFblMoveCollider()->SendEvent(announced, collideData, "exit");
}

void FblCollisionController::OnTaken(FblObject& obj, FblPlaceColliderPart& place) {
	FblMoveColliderPart* part = MovePartOf(obj);
	if (part) TellExit(*part, place);
}

// ---- The release

static bool IsLeftBehind(const FblObject* mover, const FblPlaceColliderPart* place) {
	bool isPlaceGone = !place || place->OwnerObject()->Trashed;
	return isPlaceGone && mover && !mover->Trashed && !mover->Parenting().GetUnmoveColliderPart();
}

static bool SticksBy(const FblObject& thing, const CollisionData& rule) {
	auto* stickable = thing.GetFblComponent<FblStickableCore>();
	auto isForIt = [&](const StickableEv& ev) { return ev.m_eventId == SubmitEvent(rule.m_senderEv.m_eventId); };
	return stickable && std::ranges::any_of(stickable->m_stickEvs, isForIt);
}

// Nobody sits on a lap, but on the next free seat.
static Collider2D* SeatBesideLap(const SceneObject& lap, const FblObject& person) {
	constexpr float beside = 3;
	auto* taken = lap.Get<FblPlaceColliderPart>();
	if (!taken || !IsSeat(lap.name) || TakesOneMore(*taken, &person)) return nullptr;
	Vector2 meant{person.RootTransform().X(), lap.Position().y};
	Collider2D* nearest = nullptr;
	float least = beside;
	for (FblUnmoveColliderPart* seat : taken->OwnerObject()->ComponentSystem().UnmoveColliderPart()) {
		float way = ::Distance(seat->Object().Position().XY(), meant);
		if (way < least && IsSeat(seat->Object().name) && TakesOneMore(*seat, &person))
			nearest = seat->GetCollider2D(), least = way;
	}
	return nearest;
}

// A place catches what is let go a little above it, and a head its hat from higher up: past that it would hide the
// face. Not so hands, mouths and bins: what was only dropped would be gone. Whom the finger puts right on a seat sits
// down, though their feet hang far below: they may be held by the hair.
void FblCollisionController::TouchPlacesBelow(Vector2 finger) {
	constexpr float reach = 0.8f, reachOfHeads = 2.5f;
	for (FblMoveCollider* mover : m_draggedObj->ComponentSystem().GetComponents<FblMoveCollider>()) {
		FblMoveColliderPart* part = mover->Part();
		if (!part) continue;
		for (Collider2D* touched : CollidersAt(finger)) {
			auto* place = touched->Object().Get<FblPlaceColliderPart>();
			if (!place || place->IsOverSurface() || place->IsGarbage()) continue;
			for (FblMoveColliderSubPart* feet : part->m_moveColliderSubPart)
				if (feet && IsOnCushion(touched->Object(), finger)) OnSubPartColEnter(*feet, *touched);
			OnDragCollidedEnter(*part, *touched);
		}
		const BoxCollider2D& box = *part->GetCollider2D();
		for (CastHit& hit : BoxCast(Collider2DExtensions::Pos(box), Collider2DExtensions::Size(box), {0, -1},
				 reachOfHeads, LayerOf("Collider"))) {
			auto* place = hit.collider->Object().Get<FblPlaceColliderPart>();
			if (hit.distance > reach && !hit.collider->Object().GetAbove<IPerson>()) continue;
			CollisionData* rule = place ? part->RuleFor(*place) : nullptr;
			if (rule && !IsHand(place->Object().name) && SticksBy(*m_draggedObj, *rule))
				OnDragCollidedEnter(*part, *hit.collider);
		}
		for (FblMoveColliderSubPart* feet : part->m_moveColliderSubPart) {
			if (!feet || !feet->IsFoot()) continue;
			for (Collider2D* touched : CollidersAt(Collider2DExtensions::Pos(*feet->GetCollider2D())))
				if (Collider2D* seat = SeatBesideLap(touched->Object(), *m_draggedObj))
					OnSubPartColEnter(*feet, *seat), OnDragCollidedEnter(*part, *seat);
		}
	}
}

// Only the released object's own contacts count: another object may jump or fall while this one is still held.
bool FblCollisionController::IsCollisionSubmitted(
	Vector2 outOfBGOffset, FblObject& checkedObj, Ref<FblSurfacePart>& fallsOnto) {
	Ref<FblObject> mover = &checkedObj; // an answer may destroy it
	Vector2 finger = checkedObj.RootTransform().Pos();
	if (&checkedObj == m_draggedObj) {
		finger =
			m_gameController->m_mainCamera->ScreenToWorld(m_gameController->GetUserInputController().LastPos()).XY();
		TouchPlacesBelow(finger);
	}
	std::vector<DragCollisionWithOtherData> contacts;
	for (auto& contact : m_draggedObjCollidedWith)
		if (contact.m_colliderPart1 && contact.m_colliderPart2 && OwnerOf(contact.m_colliderPart1) == &checkedObj)
			contacts.push_back(contact);

	auto chosen = BestPlace(contacts, checkedObj, finger, outOfBGOffset);
	OnCollideData collideData;
	std::optional<CollisionData> rule;
	if (chosen) {
		collideData = chosen->m_colliderPart1->CollideData(*chosen->m_colliderPart2);
		if (CollisionData* match = chosen->m_colliderPart1->RuleFor(*chosen->m_colliderPart2)) rule = *match;
		if (rule) RemoveCollidedWith(*chosen->m_colliderPart1, *chosen->m_colliderPart2->GetCollider2D());
	}
	for (auto& contact : contacts)
		if (contact.m_colliderPart1 && contact.m_colliderPart2) // the chosen one is none any more
			OnDragCollidedExit(*contact.m_colliderPart1, *contact.m_colliderPart2->GetCollider2D());
	if (rule && chosen->m_colliderPart1 && chosen->m_colliderPart2) fallsOnto = Submit(*chosen, *rule, collideData);

	// A submit onto a surface isn't one yet, nor one into what it made disappear: the object falls next.
	bool falls = fallsOnto || (chosen && IsLeftBehind(mover, chosen->m_colliderPart2));
	if (&checkedObj == m_draggedObj) {
		m_subpartCollisionController.ClearSubPartCol();
		SetDraggedObj(nullptr);
	}
	return rule && !falls;
}

Ref<FblSurfacePart> FblCollisionController::Submit(
	const DragCollisionWithOtherData& contact, CollisionData& rule, const OnCollideData& collideData) {
	Ref<FblMoveColliderPart> part = contact.m_colliderPart1;
	Ref<FblPlaceColliderPart> place = contact.m_colliderPart2;
	FreeAPlace(*place, *OwnerOf(part));
	Ref<FblSurfacePart> fallsOnto = m_commonObjCollisionController->OnColSubmit(*part, *place);
	if (part && part->GetFblMoveCollider()) part->GetFblMoveCollider()->SendEvent(rule, collideData, "submit");
	return fallsOnto;
}

void FblCollisionController::PutInto(FblPlaceColliderPart& place, FblObject& thing) {
	FblMoveColliderPart* part = MovePartOf(thing);
	if (CollisionData* match = part ? part->RuleFor(place) : nullptr) {
		CollisionData rule = *match;
		Submit({part, &place}, rule, part->CollideData(place));
	}
}

FblPlaceColliderPart* FblCollisionController::GetPlacePart(const FblObject& obj) const {
	return dynamic_cast<FblPlaceColliderPart*>(obj.Parenting().GetUnmoveColliderPart());
}

Vector2 FblCollisionController::GetStickablePos(FblUnmoveColliderPart& parentArea) const {
	return parentArea.Object().Position().XY();
}

bool FblCollisionController::IsPlaceColliderPart(SceneObject& trans) const {
	return trans.Get<FblUnmoveColliderPart>();
}

// ---- The smaller boxes

void FblCollisionController::OnSubPartColEnter(FblMoveColliderSubPart& subpart, Collider2D& otherArea) {
	OnColPlacePartValidToDrag(otherArea, [&](UnmoveCollideableData&, FblPlaceCollider&) {
		m_subpartCollisionController.OnSubPartColEnter(subpart, otherArea,
			[&](auto& touching, auto& place) { m_commonObjCollisionController->OnSubPartEnter(touching, place); });
		return true;
	});
}

void FblCollisionController::OnSubPartColExit(FblMoveColliderSubPart& subpart, Collider2D& otherArea) {
	m_subpartCollisionController.OnSubPartColExit(
		subpart, otherArea, [&](FblMoveColliderSubPart& left, FblPlaceColliderPart& place) {
			m_commonObjCollisionController->OnSubPartExit(left, place);
			FblMoveColliderPart* part = left.ColliderPart();
			for (auto& contact : m_draggedObjCollidedWith) {
				if (contact.m_colliderPart1 != part || contact.m_colliderPart2 != &place) continue;
				CollisionData* rule = part->RuleFor(place);
				if (rule && rule->m_needSubPartCol == left.Object().name) OnDragCollidedExit(*part, otherArea);
				return;
			}
		});
}

void FblCollisionControllerSubPart::OnSubPartColEnter(
	FblMoveColliderSubPart& subpart, Collider2D& otherArea, const OnTouch& onEnter) {
	if (!otherArea.Object().Get<FblUnmoveColliderPart>()) return;
	auto& touching = m_subPartColList[subpart.Object().name];
	auto* place = otherArea.Object().Get<FblPlaceColliderPart>();
	if (!place || std::ranges::find(touching, &otherArea, &Ref<Collider2D>::Get) != touching.end()) return;
	touching.push_back(&otherArea);
	onEnter(subpart, *place);
}

void FblCollisionControllerSubPart::OnSubPartColExit(
	FblMoveColliderSubPart& subpart, Collider2D& otherArea, const OnTouch& onExit) {
	auto* place = otherArea.Object().Get<FblPlaceColliderPart>();
	auto* touching = m_subPartColList.Find(subpart.Object().name);
	if (!place || !touching) return;
	if (!std::erase_if(*touching, [&](auto& collider) { return collider == &otherArea; })) return;
	if (touching->empty()) m_subPartColList.Erase(subpart.Object().name);
	onExit(subpart, *place);
}

} // namespace Kestrane::Fablion
