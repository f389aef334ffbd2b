#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Marks an animal: some surfaces take only those.
class FblAnimal : public FblComponentActive {};

} // namespace Kestrane::Fablion
