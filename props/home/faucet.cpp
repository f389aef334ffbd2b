#include "engine/classes.h"
#include "props/behaviours/tappable.h"
#include "props/home/running_water.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// The tap of a basin. Its tweens turn the handle and let the water come.
class FblFaucet : public FblRunningWater, public IUpdateableComponent {
	std::string m_tweenOn = "tw_on", m_tweenOff = "tw_off";
	std::optional<Timer> m_tapDelayTimer;

public:
	FblFaucet() : FblRunningWater("sink") {}
	void Authored(Fields& f) override { f("m_tweenOn", m_tweenOn), f("m_tweenOff", m_tweenOff); }

	void OnTap(Collider2D& pressed) override {
		if (!IsActive() || m_tapDelayTimer) return;
		FblRunningWater::OnTap(pressed);
		auto* tappable = Owner()->GetFblComponent<FblTappable>();
		if (tappable && tappable->Pause() > 0) m_tapDelayTimer.emplace(tappable->Pause());
	}
	void UpdateComponent(float dt) override {
		if (m_tapDelayTimer && !m_tapDelayTimer->UpdateTimer(dt)) m_tapDelayTimer.reset();
	}

protected:
	void Flow() override {
		Owner()->Tweener().StopTween(m_isOn ? m_tweenOff : m_tweenOn);
		Owner()->Tweener().PlayTween(m_isOn ? m_tweenOn : m_tweenOff);
	}
	void ShowAtOnce() override { Owner()->Tweener().ShowEnd(m_isOn ? m_tweenOn : m_tweenOff); }
};

COMPONENT(FblFaucet)

} // namespace Kestrane::Fablion
