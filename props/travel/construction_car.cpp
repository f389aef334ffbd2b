#include "engine/classes.h"
#include "props/travel/construction_vehicle.h"

namespace Kestrane::Fablion {

// Drives onto the site and waits there until somebody taps it or gets in.
class FblConstructionCar : public ConstructionVehicle, public IUserInputTap {
	Ref<FblTapArea> m_tapArea;
	SfxData m_carSfx{"car", ""};
	bool m_canTap = false;

public:
	void Authored(Fields& f) override { f("m_tapArea", m_tapArea), f("m_carSfx", m_carSfx); }
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapArea)) m_canTap = false;
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.mover.GetFblComponent<FblCharacter>()) m_canTap = false;
	}

private:
	Routine Work() override {
		StartEngine(m_carSfx);
		co_await Finished(Start(VehicleIn()));
		co_await Drive("tw_center");
		StopWheels();
		m_canTap = true;
		while (m_canTap) co_await NextStep();
		co_await Drive("tw_out");
		FacingLeft = true;
		co_await Drive("tw_toleft");
		co_await Finished(Start(VehicleOut()));
	}
};

COMPONENT(FblConstructionCar)

} // namespace Kestrane::Fablion
