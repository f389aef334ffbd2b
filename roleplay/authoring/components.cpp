#include "engine/classes.h"

namespace Kestrane::Fablion {

#define LIST(X) X(Fixture) X(Movable) X(Places) X(Surfaces)
COMPONENTS(RegisterAuthoring, LIST)
#undef LIST

} // namespace Kestrane::Fablion
