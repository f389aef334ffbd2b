#include "roleplay/ground/making_room.h"
#include "engine/random.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/worn_props.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/places/best_place.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

// ---- Who hops off

static bool IsLiveAnimal(const FblObject& object) {
	auto* animal = object.GetFblComponent<IAnimal>();
	return animal && animal->IsAlive();
}

// What a machine works on stays; an animal gets off for no toy, nor does anybody who sits.
bool TakesOneMore(const FblUnmoveColliderPart& place, const FblObject* next) {
	if (!place.IsFblObjectChildFull(next)) return true;
	bool isThing = next && !IsPerson(next) && !IsLiveAnimal(*next);
	auto stays = [&](const FblObject* held) {
		bool isSitting = IsSeat(place.Object().name) && IsPerson(held);
		return IsHeldStill(held) || (isThing && (isSitting || IsLiveAnimal(*held)));
	};
	bool makesRoom = place.GetUnmoveCollideableData()->m_makesRoom || MaySitDown(place, next);
	return makesRoom && std::ranges::none_of(place.Held(), stays);
}

void FreeAPlace(const FblUnmoveColliderPart& place, const FblObject& next) {
	if (place.IsFblObjectChildFull(&next)) GiveWay(*place.Held(&next).front(), next);
}

static void GiveWay(const std::vector<Ref<FblObject>>& inTheWay, const FblObject& next) {
	for (FblObject* object : inTheWay)
		if (object) GiveWay(*object, next);
}

void MakeRoomFor(FblObject& next, FblUnmoveColliderPart& place) {
	std::vector<Ref<FblObject>> inTheWay;
	place.OwnerObject()->Parenting().Loop([&](FblObject& held) {
		Vector2 apart = held.WorldBottomPos() - next.WorldBottomPos();
		bool isBeside = std::abs(apart.x) > (held.Parts().Size().x + next.Parts().Size().x) / 2 - 0.1f;
		if (&held != &next && held.Object().IsActive() && !isBeside && std::abs(apart.y) < 0.2f)
			inTheWay.push_back(&held);
	});
	GiveWay(inTheWay, next);
}

static std::vector<FblObject*> OnFloors(const FblObject& next) {
	std::vector<FblObject*> found;
	for (auto* part : next.GameController()->ObjectsRoot()->GetAllBelow<FblSurfacePart>()) {
		if (!part->GetUnmoveCollideableData() || !part->IsFloor()) continue;
		for (FblObject* object : part->Held())
			if (!object->IsInAction && MayBePushedAside(*object, next)) found.push_back(object);
	}
	return found;
}

static std::vector<Ref<FblObject>> InTheWayOn(FblObject& seat, const FblObject& sitter) {
	std::vector<Ref<FblObject>> inTheWay;
	if (seat.GameController()->GetWaterSurfaceController().IsOnWaterSurface(seat)) return inTheWay; // or overboard
	for (FblUnmoveColliderPart* part : seat.ComponentSystem().UnmoveColliderPart()) {
		if (!dynamic_cast<FblSurfacePart*>(part) && !IsSeat(part->Object().name)) continue;
		for (FblObject* other : part->Held(&sitter)) {
			if (!MayBePushedAside(*other, sitter)) continue;
			if (HidesFaceOf(*other, sitter) || (!IsPerson(other) && IsBehindPeopleOn(seat, *other)))
				inTheWay.push_back(other);
		}
	}
	return inTheWay;
}

static std::vector<Ref<FblObject>> InHandsOf(const FblObject& person) {
	std::vector<Ref<FblObject>> held;
	for (FblUnmoveColliderPart* part : person.ComponentSystem().UnmoveColliderPart())
		if (IsHand(part->Object().name)) std::ranges::copy(part->Held(), std::back_inserter(held));
	return held;
}

// Returns what would hide a neighbour's face in either hand.
static std::vector<Ref<FblObject>> ChangeHands(const FblObject& seat) {
	FblCollisionController& places = seat.GameController()->GetCollisionController();
	std::vector<Ref<FblObject>> inTheWay;
	auto people = seat.Object().GetAllBelow<FblCharacter>(Search::ActiveOnly);
	for (FblCharacter* holder : people) {
		FblCharacterGameController& body = holder->CharacterController();
		if (!body.IsLeftHold() && !body.IsRightHold()) continue; // at a visit's start the arms may still hang
		for (FblObject* held : InHandsOf(*holder->Owner())) {
			FblPlaceColliderPart* hand = held ? places.GetPlacePart(*held) : nullptr;
			FblPlaceColliderPart* better = hand ? HandFor(*held, *hand) : nullptr;
			if (better == hand) continue;
			auto isHidden = [&](auto* other) { return other != holder && HidesFaceOf(*held, *other->Owner()); };
			if (better) held->Parenting().SelfRelease(), places.PutInto(*better, *held);
			else if (std::ranges::any_of(people, isHidden)) inTheWay.push_back(held);
		}
	}
	return inTheWay;
}

void HoldAside(const FblObject& vehicle) { ChangeHands(vehicle); }

static std::vector<Ref<FblObject>> InTheWayOnFloors(const FblObject& sitter) {
	std::vector<Ref<FblObject>> inTheWay;
	for (FblObject* other : OnFloors(sitter))
		if (HidesFaceOf(*other, sitter) || HidesFaceOf(sitter, *other)) inTheWay.push_back(other);
	return inTheWay;
}

void ClearSeat(FblObject& seat, const FblObject& sitter) {
	GiveWay(ChangeHands(seat), sitter);
	auto onSeat = InTheWayOn(seat, sitter), onFloors = InTheWayOnFloors(sitter);
	GiveWay(onSeat, sitter);
	GiveWay(onFloors, sitter);
}

// They would hang in the air in front of it. What rides along stays.
void StepInFrontOf(FblObject& vehicle) {
	if (!vehicle.GameController()) return;
	float wheels = vehicle.WorldBottomPos().y;
	std::vector<Ref<FblObject>> inTheWay;
	for (FblObject* object : OnFloors(vehicle)) {
		if (object->WorldBottomPos().y <= wheels) continue;
		float apart = std::abs(object->WorldBottomPos().x - vehicle.WorldBottomPos().x);
		if (apart > (object->Parts().Size().x + vehicle.Parts().Size().x) / 2) continue;
		auto* floor = object->Parenting().GetUnmoveColliderPart();
		bool hangs = FindLandingSpot(*object, object->WorldBottomPos(), *floor).foot.y < wheels;
		if (hangs || HidesFaceOf(vehicle, *object)) inTheWay.push_back(object);
	}
	for (FblObject* object : inTheWay)
		if (object) LetFall(*object);
	HoldAside(vehicle);
	for (auto* rider : vehicle.Object().GetAllBelow<FblCharacter>(Search::ActiveOnly))
		for (FblObject* object : InTheWayOnFloors(*rider->Owner())) {
			if (!object || std::ranges::count(inTheWay, object, &Ref<FblObject>::Get)) continue; // already on its way
			inTheWay.push_back(object);
			GiveWay(*object, *rider->Owner());
		}
}

void FindRoomOn(FblObject& thing, FblUnmoveColliderPart& place) {
	if (!thing.Object().IsActive()) return;
	if (thing.RootTransform().Scale().x == 0) { // on a door that was left open, and is seen from its side
		thing.Parenting().SelfRelease();
		thing.RootTransform().SetLocalScale(thing.RootTransform().DefaultScale());
		return LetGo(thing);
	}
	if (place.IsFblObjectChildFull(&thing)) return GiveWay(thing, *place.Held(&thing).front());
	if (thing.Parenting().GetUnmoveColliderPart() != &place) return LetGo(thing); // what was there has just gone
	if (!dynamic_cast<FblSurfacePart*>(&place) || place.GetUnmoveCollideableData()->m_isWaterSurface) return;
	Vector2 foot = thing.WorldBottomPos();
	LandingSpot spot = FindLandingSpot(thing, foot, place);
	bool isHigher = spot.foot.y > foot.y + thing.Parts().Size().y / 2;
	bool isOnTop = isHigher && !place.Held(&thing).empty(); // of what is in its basket now
	if (!spot.isFound || isOnTop) return LetGo(thing);
	thing.RootTransform().SetPos(thing.RootTransform().Pos() + spot.foot - foot);
	thing.GameController()->GetLayerController().SetSiblingIndex(thing, spot.index);
}

void PartWhoShare(const FblGameController& game) {
	for (auto* place : game.ObjectsRoot()->GetAllBelow<FblUnmoveColliderPart>(Search::ActiveOnly)) {
		if (auto* worn = place->Object().Get<CharacterComponentObject>()) worn->KeepOne();
		auto held = place->Held();
		for (; held.size() > 1 && place->IsFblObjectChildFull(held.back()); held.pop_back())
			GiveWay(*held.back(), *held.front());
	}
}

// ---- Where to

// On the tray, or on what is below: not in a basket or the sea, nor where a machine would work on it.
static FblSurfacePart* FreeSurface(FblObject& object, FblSurfacePart* tray, bool mayHideThings, LandingSpot& spot) {
	FblGameController& game = *object.GameController();
	if (game.GetMainCameraController().GetOutOfBGOffset(object.Parts().Data()).x != 0) return nullptr;
	auto& gravity = game.GetGravityController();
	if (tray) {
		const Descent how{.isSurfaceCheck = true, .fall = Fall::WithHop};
		FblSurfacePart* onTray = gravity.GetGravityTargetSurface(object, {tray->GetCollider2D()}, how, spot);
		if (onTray && spot.isFound) return onTray;
	}
	FblSurfacePart* below = gravity.GetGravityTargetSurface(
		object, gravity.GetGravitySurfaceCandidates(object, {}), {.fall = Fall::WithHop}, spot);
	bool isFree = spot.isFound || (mayHideThings && !spot.hidesFace);
	if (!below || !isFree || below->GetUnmoveCollideableData()->m_isWaterSurface) return nullptr;
	FblObject& owner = *below->OwnerObject();
	bool isForWork = owner.GetFblComponent<ISurfaceColliderTrigger>() || owner.GetFblComponent<FblDraggable>();
	return isForWork ? nullptr : below;
}

// Who is seen stays in the picture. The nearest points come first: each landing looks farther by itself, perhaps back
// to where the next one is.
static std::vector<float> WaysAside(const FblObject& object, float x, float apart) {
	auto& view = object.GameController()->GetMainCameraController();
	auto isOutside = [&](float there) { return there < view.LeftBorder() || there > view.RightBorder(); };
	float was = object.RootTransform().X(), side = was < x ? -1 : 1, farther = apart + object.Parts().Size().x;
	std::vector<float> ways{x + side * apart, x - side * apart, x + side * farther, x - side * farther};
	if (!isOutside(was) && !std::ranges::all_of(ways, isOutside)) std::erase_if(ways, isOutside);
	return ways;
}

void GiveWay(FblObject& object, const FblObject& next) {
	FblSurfacePart* tray = object.GameController()->GetGravityController().GetSurfacePart(next);
	FblObjectTransform& root = object.RootTransform();
	float width = object.Parts().Size().x, taken = next.Parts().Size().x;
	if (tray && tray->IsFblObjectChildFull(&object)) // perhaps a larger one lies there soon: a machine packs it
		taken = std::max(taken, tray->GetCollider2D()->size.x);
	float apart = (width + taken) / 2, x = next.RootTransform().X(), was = root.X();
	auto hopTo = [&, start = root.Pos()](FblSurfacePart* onto) {
		LetGo(object, onto);
		if (auto* gravityable = object.GetFblComponent<FblGravityable>()) gravityable->HopFrom(start);
	};
	auto ways = WaysAside(object, x, apart);
	object.Parenting().SelfRelease();          // its machine would hide it
	for (bool mayHideThings : {false, true}) { // people may, if need be, but no face
		if (mayHideThings && !IsPerson(&object)) break;
		FblSurfacePart* onto = nullptr;
		float from = 0, shortest = std::numeric_limits<float>::max();
		for (float way : ways) {
			if (shortest < apart + width) break; // that's short enough
			root.SetX(way);
			LandingSpot spot;
			auto* free = FreeSurface(object, tray, mayHideThings, spot);
			float length = std::abs(spot.foot.x - was);
			if (!free || std::abs(spot.foot.x - x) < apart - 0.1f || length >= shortest) continue;
			onto = free, from = way, shortest = length;
		}
		root.SetX(onto ? from : was);
		if (onto) return hopTo(onto);
	}
	float side = ways.front() < x ? -1 : 1;
	root.SetX(x + side * (apart + RandomFloat(0, width))); // at least not all on one heap
	hopTo(nullptr);
}

} // namespace Kestrane::Fablion
