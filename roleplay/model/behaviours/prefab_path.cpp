#include "roleplay/model/behaviours/prefab_path.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENT(PrefabPath)

} // namespace Kestrane::Fablion
