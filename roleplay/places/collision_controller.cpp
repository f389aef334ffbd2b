#include "roleplay/places/collision_controller.h"
#include "engine/layers.h"
#include "framework/renderer_ext.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/landing_spot.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/places/common_object_collisions.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

static bool IsHand(const FblPlaceColliderPart& place) {
	const std::string& name = place.Object().name;
	return name == Constants::ColliderLeftHandName || name == Constants::ColliderRightHandName;
}

// Small things hang above the finger, and a child aims with either: from the thing's middle or from the finger. What
// lands on a surface falls from where it is seen.
static std::array<Vector2, 2> Aims(const DragCollisionWithOtherData& contact, Vector2 finger) {
	Vector2 middle = Collider2DExtensions::Pos(*contact.m_colliderPart1->GetCollider2D());
	return {middle, contact.m_colliderPart2->IsOverSurface() ? middle : finger};
}

float DragCollisionWithOtherData::Distance(Vector2 finger) const {
	Vector2 place = Collider2DExtensions::Pos(*m_colliderPart2->GetCollider2D());
	auto aims = Aims(*this, finger);
	return std::min(::Distance(aims[0], place), ::Distance(aims[1], place));
}

static FblObject* OwnerOf(const FblMoveColliderPart* part) {
	FblMoveCollider* collider = part ? part->GetFblMoveCollider() : nullptr;
	return collider ? collider->Owner() : nullptr;
}

static OnCollideData CollideData(FblMoveColliderPart& part, FblUnmoveColliderPart& place) {
	return {part.GetFblMoveCollider(), part.GetMoveCollideableData(), place.GetFblUnmoveCollider(),
		place.GetUnmoveCollideableData()};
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
	if (place->IsOverSurface() && !place->m_isSurfaceColForChar && mover.Owner()->GetFblComponent<FblCharacter>())
		return;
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
		FblMoveColliderPart* part = mover->m_moveCollideableData.m_moveColliderPart;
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
		if (!part || !part->TakesOneMore(m_draggedObj) || !ValidToStickObject(*owner, *m_draggedObj)) continue;
		if (auto* checkers = m_moveColliderChecker.Find(m_draggedObj))
			for (IMoveColliderChecker* checker : *checkers)
				if (checker && !checker->IsValidToCollide(*part)) return;
		if (onValid(*data, *place)) return;
	}
}

static bool IgnoresTrash(FblObject& object) {
	bool ignores = object.GetFblComponent<IIgnoreTrash>();
	object.Parenting().TraverseChilds(
		[&](FblObject& held) { ignores |= held.GetFblComponent<IIgnoreTrash>() != nullptr; });
	return ignores;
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
		if (part2.IsGarbage() && IgnoresTrash(*m_draggedObj)) return false;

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
	FblMoveCollider& mover = *part.GetFblMoveCollider();
	OnCollideData collideData = CollideData(part, place);
	CollisionData* rule = mover.FirstMatchingRule(collideData);
	if (!rule) return;
	CollisionData announced = *rule;
	m_commonObjCollisionController->OnColDragExit(part, place);
	mover.SendEvent(announced, collideData, "exit");
}

void FblCollisionController::OnTaken(FblObject& obj, FblPlaceColliderPart& place) {
	auto* mover = obj.GetFblComponent<FblMoveCollider>();
	FblMoveColliderPart* part = mover ? mover->m_moveCollideableData.m_moveColliderPart.Get() : nullptr;
	if (part) TellExit(*part, place);
}

// ---- The release

static bool IsLeftBehind(const FblObject* mover, const FblPlaceColliderPart* place) {
	bool isPlaceGone = !place || place->OwnerObject()->Trashed;
	return isPlaceGone && mover && !mover->Trashed && !mover->Parenting().GetUnmoveColliderPart();
}

static bool IsOverSurface(const DragCollisionWithOtherData& contact) {
	return contact.m_colliderPart2->IsOverSurface();
}

// Hands and tables take everything, and some places only what nothing else does.
static bool IsMadeForIt(const DragCollisionWithOtherData& contact) {
	const FblPlaceColliderPart& place = *contact.m_colliderPart2;
	return !IsHand(place) && !IsOverSurface(contact) &&
		!place.OwnerObject()->ComponentSystem().IsLowPrioUnmoveCollider();
}

// It is aimed into the place, or no farther from the place's own middle than a child's aim may be.
static bool IsHeldInto(const DragCollisionWithOtherData& contact, Vector2 finger, float aim = 0) {
	using namespace Collider2DExtensions;
	const Collider2D& place = *contact.m_colliderPart2->GetCollider2D();
	Vector2 half = HalfSize(place);
	return std::ranges::any_of(Aims(contact, finger), [&](Vector2 point) {
		Vector2 way = point - Pos(place);
		return std::abs(way.x) <= std::max(half.x, aim) && std::abs(way.y) <= std::max(half.y, aim);
	});
}

// Of what is wide, only the middle counts, and what is big must cover the place, or lie in it with its middle: the bin
// doesn't eat a rocking horse that merely brushes it.
static bool IsBroughtTo(const FblObject& mover, const DragCollisionWithOtherData& contact) {
	using namespace Collider2DExtensions;
	const Collider2D &thing = *contact.m_colliderPart1->GetCollider2D(),
					 &place = *contact.m_colliderPart2->GetCollider2D();
	Vector2 way = Pos(thing) - Pos(place), size = mover.Parts().Size();
	if (std::abs(way.x) > HalfSize(place).x + std::min(HalfSize(thing).x, 0.5f)) return false;
	float reach = std::max(HalfSize(thing).y, HalfSize(place).y);
	return size.x * size.y < Constants::BigObjectPartSize || std::abs(way.y) <= reach;
}

// Where its root would come to rest there; none: it would go in, or stay as it is.
static std::optional<Vector2> RestIn(const FblObject& thing, const DragCollisionWithOtherData& contact) {
	FblMoveColliderPart& part = *contact.m_colliderPart1;
	auto* stickable = thing.GetFblComponent<FblStickable>();
	CollisionData* rule = part.GetFblMoveCollider()->FirstMatchingRule(CollideData(part, *contact.m_colliderPart2));
	if (!stickable || !rule) return std::nullopt;
	return stickable->RestIn(*contact.m_colliderPart2, part, rule->m_senderEv.m_eventId + "_submit");
}

static bool WouldBeFoundIn(FblObject& thing, const DragCollisionWithOtherData& contact) {
	auto rest = RestIn(thing, contact);
	return !rest || FindLandingSpot(thing, *rest, *contact.m_colliderPart2).isFound;
}

// An arm rises with what it takes. So the thing's grip comes from above, or its middle is put right into the palm, or
// between that and where it will lie; and nothing flies up from before somebody's feet.
static bool IsGivenTo(const FblPlaceColliderPart& hand, const FblObject& thing, float up,
	const DragCollisionWithOtherData& contact, Vector2 finger) {
	constexpr float palm = 0.2f;
	bool isAtTheirFeet = thing.WorldBottomPos().y < hand.OwnerObject()->WorldBottomPos().y;
	Vector2 middle = hand.Object().Position().XY();
	float rest = std::max(thing.RootTransform().Y() + up, middle.y);
	return (up < 0 && !isAtTheirFeet) || std::ranges::any_of(Aims(contact, finger), [&](Vector2 aim) {
		return Distance(aim, {middle.x, std::clamp(aim.y, middle.y, rest)}) < palm;
	});
}

// Nothing jumps up into a place that it isn't aimed at.
static bool WouldJumpInto(const FblObject& thing, const DragCollisionWithOtherData& contact, Vector2 finger) {
	constexpr float reach = 0.8f, highest = 1.7f, aim = 0.7f;
	auto rest = RestIn(thing, contact);
	if (!rest) return false;
	float up = rest->y - thing.RootTransform().Y();
	if (IsHand(*contact.m_colliderPart2)) return !IsGivenTo(*contact.m_colliderPart2, thing, up, contact, finger);
	bool isAimedAt = contact.Distance(finger) < aim || (up < highest && IsHeldInto(contact, finger));
	return up > reach && !isAimedAt;
}

// Who gives somebody a toy doesn't mean the bin behind them.
static bool IsBehindSomebody(const FblPlaceColliderPart& place) {
	Vector2 middle = Collider2DExtensions::Pos(*place.GetCollider2D());
	auto people = place.OwnerObject()->GameController()->ObjectsRoot()->GetAllBelow<FblCharacter>(Search::ActiveOnly);
	return std::ranges::any_of(people, [&](FblCharacter* person) {
		return std::ranges::any_of(person->Owner()->Parts().Sprites(), [&](auto& picture) {
			return picture && picture->CoverAt(middle) == Cover::Opaque && picture->IsInFrontOf(place.Object());
		});
	});
}

bool FblCollisionController::IsTaker(
	const DragCollisionWithOtherData& contact, FblObject& released, Vector2 finger, Vector2 outOfBGOffset) {
	FblPlaceColliderPart& place = *contact.m_colliderPart2;
	if (contact.m_isTrigger || !IsBroughtTo(released, contact)) return false;
	if (place.OwnerObject()->Object().IsBelow(released.Object())) return false; // nothing goes into what it carries
	if (place.IsGarbage() && IsBehindSomebody(place)) return false;
	if (!IsOverSurface(contact)) {
		if (IHider::IsInFrontOf(place, released, place.Object().Position().x)) return false;
		if (WouldJumpInto(released, contact, finger)) return false;
		if (place.GetUnmoveCollideableData()->m_isOuterSpace && !IsHeldInto(contact, finger)) return false;
		return !IsHand(place) || WouldBeFoundIn(released, contact); // they may stand behind a table, or sit in a car
	}
	// What is held into a basket rises to its floor; what only brushes it from below stays there.
	BoxCollider2D* floor = place.m_surfacePart ? place.m_surfacePart->GetCollider2D() : nullptr;
	if (!floor) return false;
	bool isBelow = released.WorldBottomPos().y < Collider2DExtensions::WorldBottomBorder(*floor) - 0.01f;
	if (isBelow && !IsHeldInto(contact, finger)) return false;
	auto* gravityable = released.GetFblComponent<FblGravityable>();
	Vector2 landedPos;
	return gravityable &&
		m_gameController->GetGravityController().IsValidSurface(
			released, place.m_surfacePart, *gravityable, outOfBGOffset, true, false, landedPos);
}

// What is let go right on a board, or before its front, stays there, whatever hooks and hands are near.
static FblObject* StandsOn(FblObject& thing) {
	auto& gravity = thing.GameController()->GetGravityController();
	LandingSpot spot;
	FblSurfacePart* board =
		gravity.GetGravityTargetSurface(thing, gravity.GetGravitySurfaceCandidates(thing, {}), {}, false, false, spot);
	bool isThere = board && spot.isFound && Collider2DExtensions::Size(*board->GetCollider2D()).y < 0.2f &&
		std::abs(spot.foot.y - thing.WorldBottomPos().y) <= FblGravityable::BoardFront;
	return isThere ? board->OwnerObject() : nullptr;
}

static bool WouldFlyAway(const FblObject& thing, const DragCollisionWithOtherData& contact) {
	if (IsOverSurface(contact)) return false;
	auto& place = *contact.m_colliderPart2;
	Vector2 way = RestIn(thing, contact).value_or(place.Object().Position().XY()) - thing.RootTransform().Pos();
	return IsHand(place) ? std::abs(way.y) > 0.5f : way.Length() > 0.5f; // what is wide reaches out of a hand
}

// Drops all others if there are any such contacts.
template <class T> static void Prefer(std::vector<DragCollisionWithOtherData>& contacts, const T& isSuch) {
	if (std::ranges::any_of(contacts, isSuch)) std::erase_if(contacts, std::not_fn(isSuch));
}

// Where the middle of the thing is counts for more than what it only brushes: a cake that is held to a mouth is eaten,
// though the table in front of it is touched, too. Then what is in front wins. Hands take everything, so they give way.
std::optional<DragCollisionWithOtherData> FblCollisionController::BestPlace(
	std::vector<DragCollisionWithOtherData> contacts, FblObject& released, Vector2 finger, Vector2 outOfBGOffset) {
	std::erase_if(contacts, [&](auto& contact) { return !IsTaker(contact, released, finger, outOfBGOffset); });
	if (std::ranges::any_of(contacts, [&](auto& contact) { return WouldFlyAway(released, contact); }))
		if (FblObject* furniture = StandsOn(released)) // the knife still goes to the bed where it's needed
			std::erase_if(contacts, [&](auto& contact) {
				return contact.m_colliderPart2->OwnerObject() != furniture && WouldFlyAway(released, contact);
			});
	Prefer(contacts, [&](auto& contact) { return IsHeldInto(contact, finger) && IsMadeForIt(contact); });
	std::vector<Ref<FblObject>> owners;
	for (auto& contact : contacts) owners.push_back(contact.m_colliderPart2->OwnerObject());
	FblObject* front = m_gameController->GetLayerController().GetMostTopLayerObject(owners);
	Prefer(contacts, [&](auto& contact) { return contact.m_colliderPart2->OwnerObject() == front; });
	Prefer(contacts,
		[&](auto& contact) { return IsHeldInto(contact, finger, 0.7f) && !IsHand(*contact.m_colliderPart2); });
	if (contacts.size() > 1) // a chest has many
		Prefer(contacts, [&](auto& contact) { return WouldBeFoundIn(released, contact); });
	auto nearest = std::ranges::min_element(contacts, {}, [&](auto& contact) { return contact.Distance(finger); });
	return nearest == contacts.end() ? std::nullopt : std::optional(*nearest);
}

static bool SticksBy(const FblObject& thing, const CollisionData& rule) {
	auto* stickable = thing.GetFblComponent<FblStickableCore>();
	auto isForIt = [&](const StickableEv& ev) { return ev.m_eventId == rule.m_senderEv.m_eventId + "_submit"; };
	return stickable && std::ranges::any_of(stickable->m_stickEvs, isForIt);
}

// A place catches what is let go a little above it, and a head its hat from higher up: past that it would hide the
// face. Not so hands, mouths and bins: what was only dropped would be gone.
void FblCollisionController::TouchPlacesBelow(Vector2 finger) {
	constexpr float reach = 0.8f, reachOfHeads = 2.5f;
	for (FblMoveCollider* mover : m_draggedObj->ComponentSystem().GetComponents<FblMoveCollider>()) {
		FblMoveColliderPart* part = mover->m_moveCollideableData.m_moveColliderPart;
		if (!part) continue;
		for (Collider2D* touched : CollidersAt(finger)) {
			auto* place = touched->Object().Get<FblPlaceColliderPart>();
			if (place && !place->IsOverSurface() && !place->IsGarbage()) OnDragCollidedEnter(*part, *touched);
		}
		const BoxCollider2D& box = *part->GetCollider2D();
		for (CastHit& hit : BoxCast(Collider2DExtensions::Pos(box), Collider2DExtensions::Size(box), {0, -1},
				 reachOfHeads, LayerOf("Collider"))) {
			auto* place = hit.collider->Object().Get<FblPlaceColliderPart>();
			if (hit.distance > reach && !hit.collider->Object().GetAbove<FblCharacter>()) continue;
			CollisionData* rule = place ? mover->FirstMatchingRule(CollideData(*part, *place)) : nullptr;
			if (rule && !IsHand(*place) && SticksBy(*m_draggedObj, *rule)) OnDragCollidedEnter(*part, *hit.collider);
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
		collideData = CollideData(*chosen->m_colliderPart1, *chosen->m_colliderPart2);
		if (CollisionData* match = chosen->m_colliderPart1->GetFblMoveCollider()->FirstMatchingRule(collideData))
			rule = *match;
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

void FblCollisionController::MakeRoom(FblPlaceColliderPart& place, const FblObject& next) {
	if (place.IsFblObjectChildFull()) GiveWay(*place.Held().front(), next);
}

Ref<FblSurfacePart> FblCollisionController::Submit(
	const DragCollisionWithOtherData& contact, CollisionData& rule, const OnCollideData& collideData) {
	Ref<FblMoveColliderPart> part = contact.m_colliderPart1;
	Ref<FblPlaceColliderPart> place = contact.m_colliderPart2;
	MakeRoom(*place, *OwnerOf(part));
	Ref<FblSurfacePart> fallsOnto = m_commonObjCollisionController->OnColSubmit(*part, *place);
	if (part && part->GetFblMoveCollider()) part->GetFblMoveCollider()->SendEvent(rule, collideData, "submit");
	return fallsOnto;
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
				CollisionData* rule = part->GetFblMoveCollider()->FirstMatchingRule(CollideData(*part, place));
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
