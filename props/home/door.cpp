#include "props/home/door.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENT(FblDoor)

} // namespace Kestrane::Fablion
