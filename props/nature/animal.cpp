#include "props/nature/animal.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENT(FblAnimal)
COMPONENT(FblBaby)

} // namespace Kestrane::Fablion
