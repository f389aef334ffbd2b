#include "props/nature/watering_can.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENT(FblWateringCan)
COMPONENT(FblWateringBucket)

} // namespace Kestrane::Fablion
