/*
 * Computes eased progress from plain progress. GetEasing picks the formula by its enum value; the
 * quadratic, cubic, quart and quint curves share three power helpers, while the other families
 * have formulas of their own. Progress isn't clamped on the way in, so callers should keep it
 * within 0 to 1, give or take rounding.
 */
#include "tween/easing.h"
#include "engine/math.h"

namespace Kestrane {

std::span<const char* const> Tween::NamesOf(Easing) {
	// In the order of the enum, so that a value is also the index of its name. A new easing needs
	// its place in both.
	static const char* const names[] = {"Linear", "InQuad", "OutQuad", "InOutQuad", "InCubic", "OutCubic", "InOutCubic",
		"InQuart", "OutQuart", "InOutQuart", "InExpo", "OutExpo", "InOutExpo", "InCirc", "OutCirc", "InOutCirc",
		"InQuint", "OutQuint", "InOutQuint", "InBounce", "OutBounce", "InOutBounce", "InBack", "OutBack", "InOutBack"};
	return names;
}

// Out is In run backwards, and InOut is one half of each, unless a family says otherwise.

static float Power(float t, int n) {
	// n must be at least 1, as the loop counts down before it tests: 3 multiplies twice, but 0
	// would go below zero and run on.
	float result = t;
	while (--n) result *= t;
	return result;
}
static float OutPower(float t, int n) { return 1 - Power(1 - t, n); }
// Squared, 0.25 gives 0.125 and 0.75 gives 0.875; the halves meet at 0.5.
static float InOutPower(float t, int n) { return t < 0.5f ? Power(2 * t, n) / 2 : 1 - Power(2 - 2 * t, n) / 2; }

float Quadratic::In(float k) { return Power(k, 2); }
float Quadratic::Out(float k) { return OutPower(k, 2); }
float Quadratic::InOut(float k) { return InOutPower(k, 2); }

float Cubic::In(float k) { return Power(k, 3); }
float Cubic::Out(float k) { return OutPower(k, 3); }
float Cubic::InOut(float k) { return InOutPower(k, 3); }

// Progress can pass its end by a rounding error.
static float Root(float x) { return std::sqrt(std::max(0.0f, x)); }
float Circular::In(float k) { return 1 - Root(1 - k * k); }
float Circular::Out(float k) { return Root(1 - (k - 1) * (k - 1)); }
float Circular::InOut(float k) { return k < 0.5f ? In(2 * k) / 2 : (Out(2 * k - 1) + 1) / 2; }

// The formula gives about 0.001 at 0, not 0, so the start is set by hand. Out has the same gap at
// 1, and InOut at both ends.
float Exponential::In(float k) { return Approximately(k, 0) ? 0 : std::exp2(10 * (k - 1)); }
float Exponential::Out(float k) { return Approximately(k, 1) ? 1 : 1 - std::exp2(-10 * k); }
float Exponential::InOut(float k) {
	if (Approximately(k, 0)) return 0;
	if (Approximately(k, 1)) return 1;
	float u = 2 * k - 1;
	return u < 0 ? std::exp2(10 * u) / 2 : 1 - std::exp2(-10 * u) / 2;
}

float Sinusoidal::In(float k) { return 1 - std::cos(Pi * k / 2); }
float Sinusoidal::Out(float k) { return std::sin(Pi * k / 2); }
float Sinusoidal::InOut(float k) { return (1 - std::cos(Pi * k)) / 2; }

// Below 0 until k passes s / (s + 1), about 0.63: at 0.4 it is -0.1, the pull back before the
// start.
float Back::In(float k) { return k * k * ((s + 1) * k - s); }
float Back::Out(float k) { return 1 - In(1 - k); }
float Back::InOut(float k) {
	// Each half is scaled down by two, so the larger s2 is needed to keep the pull back at about a
	// tenth of the way.
	auto in = [](float u) { return u * u * ((s2 + 1) * u - s2) / 2; };
	return k < 0.5f ? in(2 * k) : 1 - in(2 - 2 * k);
}

float Bounce::In(float k) { return 1 - Out(1 - k); }
float Bounce::Out(float k) {
	// A parabola with its lowest point at middle / 2.75. As 7.5625 is 2.75 squared, the curve is
	// at 1 wherever two hops meet: the second is 0.5 / 2.75 from its middle there, which adds 0.25
	// to its 0.75.
	auto hop = [&](float middle, float height) {
		float t = k - middle / 2.75f;
		return 7.5625f * t * t + height;
	};
	if (k < 1 / 2.75f) return hop(0, 0);
	if (k < 2 / 2.75f) return hop(1.5f, 0.75f);
	if (k < 2.5f / 2.75f) return hop(2.25f, 0.9375f);
	return hop(2.625f, 0.984375f);
}
float Bounce::InOut(float k) { return k < 0.5f ? In(2 * k) / 2 : Out(2 * k - 1) / 2 + 0.5f; }

float CEasings::GetEasing(float t, Easing easeType) {
	switch (easeType) {
	case Easing::InQuad: return Quadratic::In(t);
	case Easing::OutQuad: return Quadratic::Out(t);
	case Easing::InOutQuad: return Quadratic::InOut(t);
	case Easing::InCubic: return Cubic::In(t);
	case Easing::OutCubic: return Cubic::Out(t);
	case Easing::InOutCubic: return Cubic::InOut(t);
	case Easing::InQuart: return Power(t, 4);
	case Easing::OutQuart: return OutPower(t, 4);
	case Easing::InOutQuart: return InOutPower(t, 4);
	case Easing::InExpo: return Exponential::In(t);
	case Easing::OutExpo: return Exponential::Out(t);
	case Easing::InOutExpo: return Exponential::InOut(t);
	case Easing::InCirc: return Circular::In(t);
	case Easing::OutCirc: return Circular::Out(t);
	case Easing::InOutCirc: return Circular::InOut(t);
	case Easing::InQuint: return Power(t, 5);
	case Easing::OutQuint: return OutPower(t, 5);
	case Easing::InOutQuint: return InOutPower(t, 5);
	case Easing::InBounce: return Bounce::In(t);
	case Easing::OutBounce: return Bounce::Out(t);
	case Easing::InOutBounce: return Bounce::InOut(t);
	case Easing::InBack: return Back::In(t);
	case Easing::OutBack: return Back::Out(t);
	case Easing::InOutBack: return Back::InOut(t);
	// Linear comes here too, as does a value outside the enum.
	default: return t;
	}
}

} // namespace Kestrane
