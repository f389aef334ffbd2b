#pragma once

#include "props/travel/ride_in_vehicle.h"

namespace Kestrane::Fablion {

// What the farm truck and the mail truck share: a trip to the end of the road and home.
class TruckTrip : public RideInVehicle {
public:
	void Authored(Fields& f) override { f("m_tapArea", m_tapArea), f("m_carSfx", m_carSfx); }

protected:
	void Go() {
		if (!m_isAnimating) Start(Trip(m_carSfx, {"tw_go", "tw_back"}, {"tw_normalize"}));
	}
	void OnWayBack() override {
		StopSound(m_carSfx.m_sfxName, true);
		BroadcastEvent(BaseSenderEv("ev_on_reach_end"));
		PlaySounds({m_carSfx}, true);
	}

	Ref<FblTapArea> m_tapArea;
	SfxData m_carSfx{"truck", ""};
};

} // namespace Kestrane::Fablion
