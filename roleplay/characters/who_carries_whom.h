#pragma once

#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

bool IsPerson(const FblObject* object);
bool CarriesSomebody(const FblObject& thing); // or is somebody

// Each is a rule of the table in who_carries_whom.cpp.
bool MayCarry(const FblUnmoveColliderPart& place, const FblObject& thing);
bool MayBePushedAside(const FblObject& object, const FblObject& next);
bool MayBeThrownAway(const FblObject& thing);
void LetPeopleOff(const FblObject& thing);

} // namespace Kestrane::Fablion
