#include "engine/classes.h"
#include "props/nature/animal.h"

namespace Kestrane::Fablion {

COMPONENT(FblAnimal)

COMPONENTS(RegisterNatureProps, FblAnimal, FblFish, FblWave)

} // namespace Kestrane::Fablion
