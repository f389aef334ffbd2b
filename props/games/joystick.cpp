#include "engine/classes.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A loose joystick: it clicks when somebody takes it in hand.
class FblJoystick : public FblComponentActive, public IMoveColliderTrigger {
public:
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (data.place.starts_with(Constants::ColliderLeftHandName) ||
			data.place.starts_with(Constants::ColliderRightHandName))
			PlaySound("joystick");
	}
};

COMPONENT(FblJoystick)

} // namespace Kestrane::Fablion
