#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Marks an animal: some surfaces take only those.
class FblAnimal : public FblComponentActive {};

// Marks a baby: whatever holds one knows it by this.
class FblBaby : public FblComponentActive {};

} // namespace Kestrane::Fablion
