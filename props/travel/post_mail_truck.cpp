#include "engine/classes.h"
#include "props/home/door.h"
#include "props/travel/conveyor_belt.h"
#include "props/travel/truck_trip.h"
#include "roleplay/interaction/gravity_controller.h"

namespace Kestrane::Fablion {

// Needs a driver. Only parcels from the loading belt fall into its hold; the belt lets them go after the first trip.
class FblPostMailTruck : public TruckTrip, public IObjFallIntoSurfaceChecker {
	Ref<FblDoor> m_door;
	Ref<FblUnmoveColliderPart> m_driverSeat;
	Ref<FblConveyerBelt> m_conveyer;

public:
	void Authored(Fields& f) override {
		TruckTrip::Authored(f);
		f("m_door", m_door), f("m_driverSeat", m_driverSeat), f("m_conveyer", m_conveyer);
	}
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapArea) && m_attachedCharacter) Go();
	}
	bool IsValidFallingObj(FblObject& falling) override {
		return m_conveyer && falling.Parenting().Parent() == m_conveyer->Owner();
	}

private:
	FblUnmoveColliderPart* Seat() const override { return m_driverSeat; }
	void OnDepart() override {
		if (m_conveyer) m_conveyer->m_preventDropAtEdge = false;
		if (!m_door) return;
		m_door->CloseDoor(0);
		m_door->SetBusy(true);
	}
	void OnHome() override {
		if (m_door) m_door->SetBusy(false);
	}
};

COMPONENT(FblPostMailTruck)

} // namespace Kestrane::Fablion
