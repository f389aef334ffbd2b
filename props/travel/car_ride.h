#pragma once

#include "props/travel/ride_in_vehicle.h"

namespace Kestrane::Fablion {

// What the ambulance and the jeep share: out of the picture on one side, and in again on the other.
class CarRide : public RideInVehicle {
public:
	void Authored(Fields& f) override {
		f("m_tapDrive", m_tapDrive), f("m_frontChair", m_frontChair), f("m_vehicleSfx", m_vehicleSfx);
		f("m_tweenMoveOut", m_tweenMoveOut), f("m_tweenMoveIn", m_tweenMoveIn), f("m_tweenIdle", m_tweenIdle);
		f("m_tweenNormalize", m_tweenNormalize), f("m_tweenReset", m_tweenReset);
	}

protected:
	FblUnmoveColliderPart* Seat() const override { return m_frontChair; }
	void Ride() { // its sounds play out
		Start(Trip({}, {m_tweenMoveOut, m_tweenMoveIn}, {m_tweenNormalize, m_tweenReset}, m_tweenIdle));
	}
	void OnDepart() override {
		CharacterEnable(false);
		PlaySounds({m_vehicleSfx}, true);
	}
	void OnHome() override { CharacterEnable(true); }

	Ref<FblTapArea> m_tapDrive;
	SfxData m_vehicleSfx;

private:
	Ref<FblUnmoveColliderPart> m_frontChair;
	std::string m_tweenMoveOut = "tw_move_out", m_tweenMoveIn = "tw_move_in", m_tweenIdle = "tw_idle";
	std::string m_tweenNormalize = "tw_normalize", m_tweenReset = "tw_reset";
};

} // namespace Kestrane::Fablion
