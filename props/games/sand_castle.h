#pragma once

#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Is it held over sand? A heap is used up then; a hill on a beach, which can't be thrown away, is not.
bool TakeSand(const ColliderTriggerData& contact);

} // namespace Kestrane::Fablion
