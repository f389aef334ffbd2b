#include "engine/classes.h"
#include "props/home/door.h"
#include "props/travel/car_ride.h"

namespace Kestrane::Fablion {

// Its button sends it off with blue light and siren, once somebody sits at the wheel.
class FblAmbulance : public CarRide {
	Ref<FblDoor> m_door;
	SfxData m_ambulanceSfx;

public:
	void Authored(Fields& f) override {
		CarRide::Authored(f);
		f("m_door", m_door), f("m_ambulanceSfx", m_ambulanceSfx);
	}
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapDrive) && Rider() && m_door && !m_isAnimating) Ride();
	}

private:
	void OnDepart() override {
		CarRide::OnDepart();
		m_door->CloseDoor(0);
		m_door->SetBusy(true);
		PlaySounds({m_ambulanceSfx}, true);
	}
	void OnWayBack() override { PlaySounds({SfxData(m_vehicleSfx.m_sfxName, false, 3, "")}, true); }
	void OnHome() override {
		m_door->SetBusy(false);
		CarRide::OnHome();
	}
};

COMPONENT(FblAmbulance)

} // namespace Kestrane::Fablion
