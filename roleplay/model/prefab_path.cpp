#include "roleplay/model/prefab_path.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENT(PrefabPath)

} // namespace Kestrane::Fablion
