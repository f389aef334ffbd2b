#pragma once

// The curves that movements follow: from progress 0 to 1 to eased progress. Back and Bounce leave 0 to 1 on the way.

#include <span>

namespace Kestrane::inline Tween {

enum class Easing {
	Linear,
	InQuad,
	OutQuad,
	InOutQuad,
	InCubic,
	OutCubic,
	InOutCubic,
	InQuart,
	OutQuart,
	InOutQuart,
	InExpo,
	OutExpo,
	InOutExpo,
	InCirc,
	OutCirc,
	InOutCirc,
	InQuint,
	OutQuint,
	InOutQuint,
	InBounce,
	OutBounce,
	InOutBounce,
	InBack,
	OutBack,
	InOutBack,
};
std::span<const char* const> NamesOf(Easing);

struct CEasings {
	static float GetEasing(float t, Easing easeType);
};

// clang-format off
struct Quadratic   { static float In(float k), Out(float k), InOut(float k); };
struct Cubic       { static float In(float k), Out(float k), InOut(float k); };
struct Circular    { static float In(float k), Out(float k), InOut(float k); };
struct Exponential { static float In(float k), Out(float k), InOut(float k); };
struct Sinusoidal  { static float In(float k), Out(float k), InOut(float k); };
struct Bounce      { static float In(float k), Out(float k), InOut(float k); };
struct Back {
	static constexpr float s = 1.70158f, s2 = 2.5949095f;
	static float In(float k), Out(float k), InOut(float k);
};
// clang-format on

} // namespace Kestrane::inline Tween
