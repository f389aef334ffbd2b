#pragma once

#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// Somebody, as far as places, the ground and the hand know people.
class IPerson : public virtual IComponent {
public:
	virtual void SetHoldItem(bool isHold, const std::string& hand) = 0; // the arm rises at once, or drops
	virtual FblObject* HeldAt(Vector2 point) const = 0;                 // by the fist that is seen there
	virtual void OnFeetTouchSeat() = 0;
	virtual void OnFeetLeaveSeat(const std::vector<Ref<Collider2D>>& stillTouched) = 0;
};

class IAnimal : public virtual IComponent {
public:
	virtual bool IsAlive() const = 0; // no cuddly toy
};

bool IsPerson(const FblObject* object);
bool CarriesSomebody(const FblObject& thing); // or is somebody

// Each is a rule of the table in who_carries_whom.cpp.
bool MayCarry(const FblUnmoveColliderPart& place, const FblObject& thing);
bool MayBePushedAside(const FblObject& object, const FblObject& next);
bool MaySitDown(const FblUnmoveColliderPart& seat, const FblObject* next);
bool MayBeThrownAway(const FblObject& thing);
bool MayBeShutIn(const FblObject& thing);
bool CarriesLife(const FblObject& thing);
void LetPeopleOff(const FblObject& thing);
void LetAllOff(const FblObject& thing);

} // namespace Kestrane::Fablion
