/*
 * Random draws, rounding, angles and small integer helpers behind the extension headers. Draws
 * take the lower bound in and leave the upper one out. Functions that need at least one value
 * assert it, and rounding throws on a bad number of digits.
 */
#include "framework/number_ext.h"
#include <bit>
#include <cassert>
#include <stdexcept>

namespace Kestrane::MathExtensions {

std::vector<int> GetRandomValue(int min, int max, int count) {
	std::vector<int> values;
	for (int i = 0; i < count; i++) values.push_back(RandomInt(min, max));
	return values;
}

OrderedSet<int> GetUniqueRandomValue(int min, int max, int count, const std::vector<int>& exception) {
	OrderedSet<int> left, values;
	for (int value : exception)
		if (value >= min && value < max) left.Add(value);
	// Exceptions outside the range were dropped and repeated ones count once. For 0 to 5 without
	// {1, 1, 9} that leaves 4, so a count of 10 is cut to 4. The arithmetic is 64-bit because max
	// - min may not fit an int.
	int64_t available = int64_t(max) - min - int64_t(left.Size());
	int64_t wanted = std::min<int64_t>(Clamp(count, 0, max), available);
	// A repeated draw adds nothing and is tried again; the loop ends because wanted never exceeds
	// what is available.
	while (int64_t(values.Size()) < wanted)
		if (int value = RandomInt(min, max); !left.Has(value)) values.Add(value);
	return values;
}

std::vector<int> GetUniqueRandomValueArr(int min, int max, int count, const std::vector<int>& exception) {
	std::vector<int> values;
	for (int value : GetUniqueRandomValue(min, max, count, exception)) values.push_back(value);
	// Two values drawn from 1 to 3 for a count of 4 may give 2, 1, 0, 0: the padding can lie
	// outside the range.
	values.resize(count);
	return values;
}

} // namespace Kestrane::MathExtensions

namespace Kestrane {

template <class T> static T Nearest(T candidate, std::span<const T> list) {
	assert(!list.empty());
	// Distances are taken as doubles, so two far apart ints don't overflow. An empty list has no
	// element to return, hence the assert.
	return *std::ranges::min_element(list, {}, [=](T value) { return std::abs(double(value) - candidate); });
}

float FloatExt::GetNearestPointf(float candidate, std::span<const float> lists) { return Nearest(candidate, lists); }

Vector2 FloatExt::ToVector2(std::span<const float> v) {
	assert(!v.empty());
	return {v[0], v.size() > 1 ? v[1] : 0};
}

Color FloatExt::ToColor(std::span<const float> f) {
	assert(f.size() >= 4);
	return {f[0], f[1], f[2], f[3]};
}

static double RoundDigits(double value, int digits) {
	if (digits < 0 || digits > 15) throw std::out_of_range("Round: digits");
	// Scale, round, scale back: 0.125 with 2 digits becomes 12.5, then 12, then 0.12.
	double power = std::pow(10.0, digits);
	// What is too large for decimals stays as it is.
	return std::abs(value) < 1e15 ? std::nearbyint(value * power) / power : value;
}

float FloatExt::Round(float f, int digits) { return float(RoundDigits(f, digits)); }
double FloatExt::ToDouble(float v, int numberAfterComa) {
	return numberAfterComa == 0 ? double(v) : RoundDigits(v, numberAfterComa);
}

float FloatExt::WrapAngle(float angle) {
	// Whole turns go first: 630 leaves 270, which becomes -90.
	float rest = std::fmod(angle, 360.0f);
	return rest > 180 ? rest - 360 : rest;
}

float FloatExt::AngleBetween(float x, float y, float angleOffset) {
	float angle = ToDegrees(std::atan2(y, x)) + angleOffset;
	// Only one turn is added, so direction plus offset must not fall below -360. The direction (0,
	// -1) without offset is -90 and gives 270.
	return std::fmod(angle < 0 ? angle + 360 : angle, 360.0f);
}

void IntExt::Loop(int val, const std::function<void(int)>& each) {
	for (int i = 0; each && i < val; i++) each(i);
}

void IntExt::LoopReverse(int val, const std::function<void(int)>& each) {
	for (int i = val - 1; each && i >= 0; i--) each(i);
}

int IntExt::GetNearestPointi(int candidate, std::span<const int> list) { return Nearest(candidate, list); }

std::string IntExt::SecToString(int sec) {
	int seconds = sec % 60;
	return std::to_string(sec % 3600 / 60) + (seconds < 10 ? ":0" : ":") + std::to_string(seconds);
}

int IntExt::PrevPowerOfTwo(int v) {
	while (v > 0 && IsPowerOfTwo(v)) v--;
	// Rounds down to a single bit, so 100 gives 64. Zero and negative values are answered before
	// the cast to unsigned.
	return v > 0 ? int(std::bit_floor(unsigned(v))) : 0;
}

bool IntExt::IsPowerOfTwo(int x) { return std::has_single_bit(unsigned(x)); }

} // namespace Kestrane
