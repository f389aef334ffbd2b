#include "engine/classes.h"
#include "props/travel/pedestrian_light.h"

namespace Kestrane::Fablion {

// Drives to the right end and stands there until it is started again; from the left end it sets out by itself.
class FblVechiclesMoveRightLeft : public FblVehiclesMove {
public:
	void UpdateComponent(float dt) override {
		FblVehiclesMove::UpdateComponent(dt);
		if (!Moving()) return;
		WaitAtCrossing(m_pedestrianTrafficLight);
		float x = Owner()->RootTransform().LocalPos().x;
		if (m_moveRight ? x > m_rightBorder : x < m_leftBorder) TurnRound();
	}

private:
	void TurnRound() {
		Owner()->RootTransform().SetLocalX(m_moveRight ? m_rightBorder : m_leftBorder);
		m_moveRight = !m_moveRight;
		Stop();
		if (m_moveRight) ReShowLater();
	}
	void ReShow() override {
		Owner()->RootTransform().SetLocalX(m_leftBorder);
		StartMove();
	}
};

COMPONENT(FblVechiclesMoveRightLeft)

} // namespace Kestrane::Fablion
