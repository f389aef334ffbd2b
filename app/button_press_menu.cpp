#include "engine/classes.h"
#include "engine/interface.h"
#include "tween/tween_chainer.h"

namespace Tollmarrow::Fablion {

// A button of the title menu gives way under the finger, and comes up again, by its own tweens.
class ButtonPressMenu : public Component, public PointerHandler {
public:
	void Started() override { m_tweener.Add(Object(), true); }
	void Step(float dt) override { m_tweener.Update(dt); }
	bool Takes(PointerEvent event) const override { return event == PointerEvent::Down || event == PointerEvent::Up; }
	void OnPointer(PointerData& data) override {
		m_tweener.Stop();
		m_tweener.PlayExistingTween({data.event == PointerEvent::Down ? "tw_scale_down" : "tw_scale_normal"});
	}

private:
	Kestrane::CTweenChainer m_tweener;
};
COMPONENT(ButtonPressMenu)

} // namespace Tollmarrow::Fablion
