#include "engine/classes.h"
#include "props/rides/tap_ride.h"

namespace Kestrane::Fablion {

// The winged horse. How it flies is authored.
class FblPegasusThemePark : public FblTapRide {
protected:
	void PlayStartSounds() override {
		PlaySound("toy_sound_magical");
		PlaySound("pegasus_magical");
	}
};

COMPONENT(FblPegasusThemePark)

} // namespace Kestrane::Fablion
