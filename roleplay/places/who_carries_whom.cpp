#include "roleplay/places/who_carries_whom.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/collision_controller.h"

// Nobody is ever carried where the child didn't put them, however many things are between. Whoever lifts something,
// throws it away, pushes it aside or shuts it asks here first:
//
// | Rule                                                | For example                            | In               |
// |-----------------------------------------------------|----------------------------------------|------------------|
// | No hand holds what carries people                   | a bench with a girl, over a held box   | MayCarry         |
// | It stands where people may stand                    | a chair with a boy, not in a basket    | MayCarry         |
// | Only what a finger can carry makes room             | a boat stays when somebody gets in     | MayBePushedAside |
// | Nothing makes room for who sits on it               | a bale in a trailer that comes home    | MayBePushedAside |
// | People keep their seats, and what they sit on there | the neighbour on the sofa              | MayBePushedAside |
// | They sit down wherever only things lie              | on a full chair: the teddy hops off    | MaySitDown       |
// | No bin takes a baby                                 | nor the basket in which it lies        | MayBeThrownAway  |
// | Nobody is cooked, flushed away or put in the wash   | a hamster, nor the basket it sits in   | CarriesLife      |
// | People get off what is thrown away                  | from the stool on a bath mat           | LetPeopleOff     |
// | Whoever rides on food isn't eaten                   | a mouse on a bale of hay               | LetAllOff        |
// | Nobody is shut in                                   | a baby in a safe, who lies on a towel  | MayBeShutIn      |

namespace Kestrane::Fablion {

bool IsPerson(const FblObject* object) { return object->GetFblComponent<IPerson>(); }

bool CarriesSomebody(const FblObject& thing) { return thing.Object().GetBelow<IPerson>(); }

bool MayCarry(const FblUnmoveColliderPart& place, const FblObject& thing) {
	if (!CarriesSomebody(thing)) return true;
	auto* holder = place.Object().GetAbove<IPerson>();
	if (holder) return IsPerson(&thing) && holder->Owner() == place.OwnerObject();
	auto* surface = dynamic_cast<const FblSurfacePart*>(&place);
	return !surface || surface->CarriesPeople();
}

bool MayBePushedAside(const FblObject& object, const FblObject& next) {
	auto* draggable = object.GetFblComponent<FblDraggable>();
	if (!draggable || !draggable->IsActive() || next.Object().IsBelow(object.Object())) return false;
	auto* surface = dynamic_cast<FblSurfacePart*>(object.Parenting().GetUnmoveColliderPart());
	if (IsPerson(&object)) return surface;
	bool isOnFloor = surface && surface->IsFloor(); // there they step aside with their chair
	return isOnFloor || !CarriesSomebody(object);
}

bool MaySitDown(const FblUnmoveColliderPart& seat, const FblObject* next) {
	return IsSeat(seat.Object().name) && next && IsPerson(next) && std::ranges::none_of(seat.Held(), IsPerson);
}

bool MayBeThrownAway(const FblObject& thing) { return !thing.Object().GetBelow<IIgnoreTrash>(); }

bool MayBeShutIn(const FblObject& thing) { return !CarriesSomebody(thing) && MayBeThrownAway(thing); }

// Fish are food there.
bool CarriesLife(const FblObject& thing) {
	return !MayBeShutIn(thing) || std::ranges::any_of(thing.Object().GetAllBelow<IAnimal>(), &IAnimal::IsAlive);
}

// Onto the floor: whatever else is below them goes along.
void LetPeopleOff(const FblObject& thing) {
	for (IPerson* person : thing.Object().GetAllBelow<IPerson>())
		if (person->Owner() != &thing) LetFall(*person->Owner(), thing.GameController()->GroundSurface());
}

void LetAllOff(const FblObject& thing) {
	std::vector<Ref<FblObject>> riders;
	thing.Parenting().Loop([&](FblObject& rider) { riders.push_back(&rider); });
	for (FblObject* rider : riders)
		if (rider) LetGo(*rider);
}

} // namespace Kestrane::Fablion
