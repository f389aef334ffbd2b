#include "engine/classes.h"

namespace Kestrane::Fablion {

#define LIST(X) X(FblDoor) X(FblGarbage) X(FblInk) X(FblPen)
COMPONENTS(RegisterHomeProps, LIST)
#undef LIST

} // namespace Kestrane::Fablion
