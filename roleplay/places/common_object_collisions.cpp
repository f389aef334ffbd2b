#include "roleplay/places/common_object_collisions.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPlaceDrinkRefillerMachine = "DrinkRefillerMachine";
static constexpr const char* ColliderPlaceDrink = "DrinkPlaceColliderPart";

FblCollisionControllerCommonObj::FblCollisionControllerCommonObj(
	FblGameController& gameController, FblCommonObjectCollisionDataChecker& checker)
	: m_gameController(&gameController), m_checker(checker) {}

static FblObject& Mover(FblMoveColliderPart& part) { return *part.GetFblMoveCollider()->Owner(); }

bool FblCollisionControllerCommonObj::Is(FblMoveColliderPart& part, ObjectType type) const {
	return m_checker.CheckInheritance(part.GetMoveCollideableData()->m_objectType, type);
}

bool FblCollisionControllerCommonObj::IsChar(FblMoveColliderPart& part) const {
	return Is(part, ObjectType::Character) || Is(part, ObjectType::CharacterKid);
}

template <class T> static std::vector<Ref<T>> ListenersOf(const FblObject& object) {
	auto listeners = object.ComponentSystem().GetComponents<T>();
	return {listeners.begin(), listeners.end()}; // one's answer may destroy the next
}

// Any other contact is for the two objects themselves, each told of the other.
Ref<FblSurfacePart> FblCollisionControllerCommonObj::CallHooks(
	FblMoveColliderPart& part1, FblUnmoveColliderPart& part2, MoverHook ofMover, PlaceHook ofPlace) {
	FblObject &mover = Mover(part1), &placeOwner = *part2.OwnerObject();
	ColliderTriggerData data{mover, placeOwner, part2.Object().name, &part1, &part2, m_checker};
	auto ofTheMover = ListenersOf<IMoveColliderTrigger>(mover);
	auto ofThePlace = ListenersOf<IPlaceColliderTrigger>(placeOwner);
	for (IMoveColliderTrigger* listener : ofTheMover)
		if (listener) (listener->*ofMover)(data);
	for (IPlaceColliderTrigger* listener : ofThePlace)
		if (listener) (listener->*ofPlace)(data);
	return data.fallsOnto;
}

bool ColliderTriggerData::IsMover(ObjectType type) const {
	return checker.CheckInheritance(collidedPart1->GetMoveCollideableData()->m_objectType, type);
}

void FblCollisionControllerCommonObj::OnColDrag(FblMoveColliderPart& part1, FblUnmoveColliderPart& part2) {
	const std::string& place = part2.Object().name;
	FblObject &mover = Mover(part1), &placeOwner = *part2.OwnerObject();
	IDrinkContacts& drinks = m_gameController->DrinkContacts();
	bool isPitcher = Is(part1, ObjectType::DrinkPitcher);
	if (Is(part1, ObjectType::Drink) && place == ColliderPlaceDrinkRefillerMachine)
		return drinks.OnEnterMachineRefiller(mover, placeOwner, true);
	if (isPitcher && place == ColliderPlaceDrinkRefillerMachine)
		return drinks.OnEnterMachineRefiller(mover, placeOwner, false);
	if (isPitcher && place == ColliderPlaceDrink) return drinks.OnEnterPictherCollidedDrink(mover, placeOwner);

	CallHooks(part1, part2, &IMoveColliderTrigger::OnDragged, &IPlaceColliderTrigger::OnItemDragged);
}

void FblCollisionControllerCommonObj::OnColDragExit(FblMoveColliderPart& part1, FblUnmoveColliderPart& part2) {
	const std::string& place = part2.Object().name;
	FblObject &mover = Mover(part1), &placeOwner = *part2.OwnerObject();
	IDrinkContacts& drinks = m_gameController->DrinkContacts();
	bool isPitcher = Is(part1, ObjectType::DrinkPitcher);
	if (Is(part1, ObjectType::Drink) && place == ColliderPlaceDrinkRefillerMachine)
		return drinks.OnExitMachineRefiller(mover, placeOwner, true);
	if (isPitcher && place == ColliderPlaceDrinkRefillerMachine)
		return drinks.OnExitMachineRefiller(mover, placeOwner, false);
	if (isPitcher && place == ColliderPlaceDrink) return drinks.OnExitPictherCollidedDrink(mover, placeOwner);

	CallHooks(part1, part2, &IMoveColliderTrigger::OnExitPlace, &IPlaceColliderTrigger::OnRemoveItem);
}

Ref<FblSurfacePart> FblCollisionControllerCommonObj::OnColSubmit(
	FblMoveColliderPart& part1, FblPlaceColliderPart& part2) {
	bool isHoldable = Is(part1, ObjectType::Holdable);
	if ((isHoldable || IsChar(part1)) && part2.IsOverSurface()) return part2.m_surfacePart;
	if (isHoldable && part2.IsGarbage()) {
		Ref<FblObject> bin = part2.OwnerObject();
		m_gameController->GetDestructionController().StickAndDestroy(part1, part2, [bin] {
			if (auto* garbage = bin ? bin->GetFblComponent<ITrashBin>() : nullptr) garbage->OnTrashed();
		});
		return {};
	}
	return CallHooks(part1, part2, &IMoveColliderTrigger::OnPlaceSubmit, &IPlaceColliderTrigger::OnSubmitItem);
}

// The pen whose tip is in the ink there.
static IPen* PenIn(const FblPlaceColliderPart& place, const FblMoveColliderSubPart& tip) {
	bool isInk = tip.Object().name == "PenPointer" && place.Object().name.starts_with("PenColorChangerCollider");
	return isInk ? Mover(*tip.ColliderPart()).GetFblComponent<IPen>() : nullptr;
}

void FblCollisionControllerCommonObj::OnSubPartEnter(FblMoveColliderSubPart& subpart, FblPlaceColliderPart& part2) {
	if (auto* pen = PenIn(part2, subpart)) return pen->OnTouchInk(part2);
	if (!subpart.IsFoot() || !IsSeat(part2.Object().name)) return;
	auto* person = Mover(*subpart.ColliderPart()).GetFblComponent<IPerson>();
	if (person) person->OnFeetTouchSeat();
}

// Sliding from one chair onto the next keeps the character seated.
void FblCollisionControllerCommonObj::OnSubPartExit(FblMoveColliderSubPart& subpart, FblPlaceColliderPart& part2) {
	if (auto* pen = PenIn(part2, subpart)) return pen->OnLeaveInk(part2);
	if (!subpart.IsFoot() || !IsSeat(part2.Object().name)) return;
	auto* person = Mover(*subpart.ColliderPart()).GetFblComponent<IPerson>();
	auto& touches = m_gameController->GetCollisionController().SubpartCollisionController().SubPartColList();
	auto* still = touches.Find(subpart.Object().name);
	if (person) person->OnFeetLeaveSeat(still ? *still : std::vector<Ref<Collider2D>>());
}

} // namespace Kestrane::Fablion
