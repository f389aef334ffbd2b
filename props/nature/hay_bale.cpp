#include "engine/classes.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

// Animals like to sit on it, and hop off before it goes into a mouth or a machine.
class FblHayBale : public FblComponentActive, public IMoveColliderTrigger, public IUnmoveColliderDisabler {
public:
	void OnPlaceSubmit(const ColliderTriggerData&) override {
		BlockPlaces(*Owner(), *this, true); // or they would come down on it again
		LetAllOff(*Owner());
	}
};

COMPONENT(FblHayBale)

} // namespace Kestrane::Fablion
