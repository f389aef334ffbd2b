#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENTS(RegisterAuthoring, Fixture, Movable, Places, Surfaces)

} // namespace Kestrane::Fablion
