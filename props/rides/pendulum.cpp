#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Swings for ever.
class FblPendulum : public FblComponentActive, public IUpdateableComponent {
	float m_preferedAngle = 5; // how far to each side
	float m_swingPower = 5;
	float m_currentAngle = 0, m_angularVelocity = 0; // degrees, and degrees per second

public:
	void Authored(Fields& f) override { f("m_preferedAngle", m_preferedAngle), f("m_swingPower", m_swingPower); }
	void InitComponent() override { Turn(m_preferedAngle); }
	void UpdateComponent(float dt) override {
		Turn(m_currentAngle + m_angularVelocity * dt);
		float pull = m_preferedAngle * m_swingPower * dt;
		if (m_currentAngle != 0) m_angularVelocity += m_currentAngle > 0 ? -pull : pull;
	}

private:
	void Turn(float angle) { Object().SetLocalAngle(m_currentAngle = angle); }
};

COMPONENT(FblPendulum)

} // namespace Kestrane::Fablion
