#include "engine/classes.h"
#include "props/travel/trip.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// Drives across the meadow and back with whoever sits on it. What was put down in its place meanwhile comes in front of
// it.
class FblTractor : public MakesTrips, public IUserInputTap {
public:
	void OnTap(Collider2D&) override {
		if (!m_isAnimating) Start(Trip({"truck", ""}, {"tw_drive"}, {}));
	}
};

COMPONENT(FblTractor)

} // namespace Kestrane::Fablion
