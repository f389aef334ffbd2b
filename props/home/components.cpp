#include "engine/classes.h"
#include "props/home/door.h"
#include "props/home/ink.h"

namespace Kestrane::Fablion {

COMPONENT(FblDoor)
COMPONENT(FblInk)

COMPONENTS(RegisterHomeProps, FblDoor, FblGarbage, FblInk, FblPen)

} // namespace Kestrane::Fablion
