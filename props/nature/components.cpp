#include "engine/classes.h"

namespace Kestrane::Fablion {

#define LIST(X) X(FblAnimal) X(FblFish) X(FblWave)
COMPONENTS(RegisterNatureProps, LIST)
#undef LIST

} // namespace Kestrane::Fablion
