#include "engine/classes.h"
#include "props/travel/car_ride.h"

namespace Kestrane::Fablion {

// Drives off as soon as somebody gets in. Its button sends it off empty, too.
class FblJeepCar : public CarRide {
	SfxData m_tireSfx;

public:
	void Authored(Fields& f) override {
		CarRide::Authored(f);
		f("m_tireSfx", m_tireSfx);
	}
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapDrive) && !m_isAnimating) Ride();
	}
	void OnSubmitItem(const ColliderTriggerData&) override { Start(LeaveWithRider()); }

private:
	Routine LeaveWithRider() {
		co_await NextStep(); // they sit in it then
		if (Rider() && !m_isAnimating) Ride();
	}
	void OnWayBack() override { PlaySounds({m_tireSfx}, true); }
};

COMPONENT(FblJeepCar)

} // namespace Kestrane::Fablion
