#include "engine/classes.h"
#include "engine/draw.h"
#include "props/home/door.h"
#include "props/travel/conveyor_belt.h"
#include "props/travel/truck_trip.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// Needs a driver. Only parcels from the loading belt fall into its hold. After the first trip the belt lets them go,
// and keeps them while the truck is out, full or its hatch shut.
class FblPostMailTruck : public TruckTrip, public IUpdateableComponent, public IObjFallIntoSurfaceChecker {
	Ref<FblDoor> m_door;
	Ref<FblUnmoveColliderPart> m_driverSeat;
	Ref<FblConveyerBelt> m_conveyer;
	Ref<FblSurfacePart> m_hold; // for what comes from the belt
	std::vector<Ref<SpriteRenderer>> m_wheel;
	float m_lastPosition = 0;
	bool m_hasLeft = false;

public:
	void Authored(Fields& f) override {
		TruckTrip::Authored(f);
		f("m_door", m_door), f("m_driverSeat", m_driverSeat), f("m_conveyer", m_conveyer);
		f("m_hold", m_hold), f("m_wheel", m_wheel);
	}
	void AfterInitComponent() override {
		if (m_conveyer) m_conveyer->m_below = m_hold;
	}
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapArea) && Rider()) Go();
	}
	void UpdateComponent(float) override {
		if (m_hasLeft && m_conveyer) m_conveyer->m_preventDropAtEdge = m_isAnimating || !IsHatchOpen() || IsFull();
		if (!m_isAnimating) return;
		float x = Owner()->RootTransform().LocalPos().x, way = x - std::exchange(m_lastPosition, x);
		for (auto& wheel : m_wheel) {
			if (!wheel || !wheel->sprite) continue;
			float turns = way / (Pi * wheel->sprite->size.y);
			wheel->Object().SetLocalAngle(wheel->Object().LocalAngle() - turns * 360);
		}
	}
	bool IsValidFallingObj(FblObject& falling) override {
		return m_conveyer && falling.Parenting().Parent() == m_conveyer->Owner();
	}

private:
	FblUnmoveColliderPart* Seat() const override { return m_driverSeat; }
	bool IsHatchOpen() const { return !m_door || m_door->m_doorDatas.empty() || m_door->m_doorDatas[0].m_isOpen; }
	bool IsFull() const { return m_hold && m_hold->IsFblObjectChildFull(); }
	void OnDepart() override {
		m_lastPosition = Owner()->RootTransform().LocalPos().x;
		m_hasLeft = true;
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
