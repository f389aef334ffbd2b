#include "engine/classes.h"
#include "props/home/running_water.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A fountain to tap. Its water comes and goes by the tweens "tw_flow" and "tw_unflow"; until then, taps wait.
class FblWaterFountainMachine : public FblRunningWater {
	bool m_isAnimated = false;

public:
	void Authored(Fields& f) override { f("m_isOn", m_isOn); }
	void OnTap(Collider2D&) override { // also when it isn't active
		if (m_isAnimated) return;
		m_isOn = !m_isOn;
		Switch();
	}

protected:
	void Flow() override {
		m_isAnimated = true;
		Owner()->Tweener().PlayOrGoOn(Tween(), [this] { m_isAnimated = false; });
	}
	void ShowAtOnce() override { Owner()->Tweener().ShowEnd(Tween()); }

private:
	const char* Tween() const { return m_isOn ? "tw_flow" : "tw_unflow"; }
};

COMPONENT(FblWaterFountainMachine)

} // namespace Kestrane::Fablion
