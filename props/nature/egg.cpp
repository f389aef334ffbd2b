#include "engine/classes.h"
#include "props/nature/animal.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

// People eat it, animals don't: it's put down beside the hen that laid it.
class FblEgg : public FblComponentActive, public IMoveColliderChecker {
public:
	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		bool isMouth = place.Object().name == Constants::ColliderPlaceMouthEatName;
		return !isMouth || !place.OwnerObject()->GetFblComponent<FblAnimal>();
	}
};

COMPONENT(FblEgg)

} // namespace Kestrane::Fablion
