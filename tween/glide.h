#pragma once

#include "engine/math.h"
#include "engine/routine.h"
#include "tween/easing.h"

namespace Kestrane::inline Tween {

// For routines, like Seconds: a value glides from here to there and is handed on once a step.
//
//	co_await Glide(0, 1, 0.3f, [this](float alpha) { SetAlpha(alpha); });
//
// Alone it's a routine, too: Restart(m_fade, Glide(...)) goes on from wherever the last one has come.
Wait Glide(float from, float to, float seconds, std::function<void(float)> show, Easing easing = Easing::Linear);
Wait Glide(Vector2 from, Vector2 to, float seconds, std::function<void(Vector2)> show, Easing easing = Easing::Linear);
Wait Glide(Color from, Color to, float seconds, std::function<void(Color)> show, Easing easing = Easing::Linear);
// In an arc. A point midway, as high above the higher end, pulls it up.
Wait Throw(Vector2 from, Vector2 to, float height, float seconds, std::function<void(Vector2)> show);

} // namespace Kestrane::inline Tween
