#include "engine/classes.h"
#include "roleplay/model/object.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

class FblMagnet : public FblComponentActive {};

// A fridge's door, say: only magnets stick to it.
class FblMagnetBoard : public FblComponentActive, public IObjStickIntoPlaceColChecker {
public:
	bool IsValidStickingObj(FblObject& object) override { return object.GetFblComponent<FblMagnet>(); }
};

COMPONENT(FblMagnet)
COMPONENT(FblMagnetBoard)

} // namespace Kestrane::Fablion
