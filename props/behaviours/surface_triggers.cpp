#include "props/behaviours/surface_triggers.h"
#include "engine/classes.h"
#include "props/nature/animal.h"

namespace Kestrane::Fablion {

// Only animals may land on its object.
class FblAnimalSurface : public FblComponentActive, public IObjFallIntoSurfaceChecker {
public:
	bool IsValidFallingObj(FblObject& fallingObj) override { return fallingObj.GetFblComponent<FblAnimal>(); }
};

COMPONENT(FblSurfaceTriggerSender)
COMPONENT(FblAnimalSurface)

} // namespace Kestrane::Fablion
