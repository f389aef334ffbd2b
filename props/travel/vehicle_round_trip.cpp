#include "engine/classes.h"
#include "props/travel/vehicle.h"

namespace Kestrane::Fablion {

// Leaves to the right and comes in again from the left, back to its place.
class FblVehiclesMoveOnce : public FblVehiclesMove {
	bool m_neverStop = false; // drives round and round
	bool m_useLocalWhenReset = false;
	bool m_isReshow = false; // on its way back

public:
	void Authored(Fields& f) override {
		FblVehiclesMove::Authored(f);
		f("m_neverStop", m_neverStop), f("m_useLocalWhenReset", m_useLocalWhenReset);
	}
	void UpdateComponent(float dt) override {
		FblVehiclesMove::UpdateComponent(dt);
		if (!Moving()) return;
		FblObjectTransform& root = Owner()->RootTransform();
		if (root.X() > m_rightBorder) {
			BroadcastEvent(BaseSenderEv("ev_on_reach_end"));
			StopMove();
			ReShowLater();
		} else if (m_isReshow && (m_useLocalWhenReset ? root.LocalPos().x : root.X()) > m_initX) {
			if (m_useLocalWhenReset) root.SetLocalX(m_initX);
			else root.SetX(m_initX);
			m_isReshow = false;
			Stop();
		}
	}

private:
	void ReShow() override {
		Owner()->RootTransform().SetX(m_leftBorder);
		m_isReshow = !m_neverStop;
		SetMoving(true); // it has sounded already
	}
};

COMPONENT(FblVehiclesMoveOnce)

} // namespace Kestrane::Fablion
