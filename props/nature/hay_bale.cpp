#include "engine/classes.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Whoever sits on it hops off before it goes into a mouth or a machine: nobody eats a mouse.
class FblHayBale : public FblComponentActive, public IMoveColliderTrigger, public IUnmoveColliderDisabler {
public:
	void OnPlaceSubmit(const ColliderTriggerData&) override {
		BlockPlaces(*Owner(), *this, true); // or they would come down on it again
		std::vector<Ref<FblObject>> riders;
		Owner()->Parenting().Loop([&](FblObject& rider) { riders.push_back(&rider); });
		for (FblObject* rider : riders)
			if (rider) LetGo(*rider);
	}
};

COMPONENT(FblHayBale)

} // namespace Kestrane::Fablion
