#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Marks what lives in deep water and takes its colour there.
class FblFish : public FblComponentActive {};

} // namespace Kestrane::Fablion
