#pragma once

#include "roleplay/hand/user_input.h"
#include "tween/glide.h"

namespace Kestrane::Fablion {

// The knob of a stove or an oven: upright when it's off, turned to the right when it's on. There may be none.
inline void ShowKnob(FblTapArea* knob, bool isOn) {
	if (!knob) return;
	knob->StopRoutines();
	knob->Object().SetLocalAngle(isOn ? -90 : 0);
}
inline RoutineHandle TurnKnob(FblTapArea* knob, bool isOn) {
	if (!knob) return {};
	knob->StopRoutines();
	float now = std::remainder(knob->Object().LocalAngle(), 360.0f);
	return knob->Start(Glide(now, isOn ? -90 : 0, 0.2f, [knob](float angle) { knob->Object().SetLocalAngle(angle); }));
}

} // namespace Kestrane::Fablion
