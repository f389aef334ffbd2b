#include "props/kitchen/food_marks.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENT(FblFruit)
COMPONENT(FblFoodTopping)
COMPONENT(FblCombineMaterial)
COMPONENT(FblIngredient)

} // namespace Kestrane::Fablion
