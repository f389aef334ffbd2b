#pragma once

#include "roleplay/interaction/user_input.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// The knob of a stove or an oven: upright when it's off, turned to the right when it's on.
class Knob {
public:
	static constexpr float off = 0, on = -90;

	void Turn(FblTapArea* knob, bool isOn, std::function<void()> onDone = {}) {
		if (!knob) return onDone ? onDone() : void();
		float now = std::remainder(knob->Object().LocalAngle(), 360.0f);
		m_turning = std::make_shared<InterpolationFloat>(now, isOn ? on : off, 0.2f);
		m_turning->OnLerp([knob = Ref(knob)](float angle) {
			if (knob) knob->Object().SetLocalAngle(angle);
		});
		if (onDone) m_turning->OnDone(std::move(onDone));
	}
	void ShowAtOnce(FblTapArea* knob, bool isOn) {
		m_turning = nullptr;
		if (knob) knob->Object().SetLocalAngle(isOn ? on : off);
	}
	void Update(float dt) {
		if (auto turning = m_turning) turning->Run(dt); // its end may begin the next turn
	}

private:
	std::shared_ptr<InterpolationFloat> m_turning;
};

} // namespace Kestrane::Fablion
