#pragma once

#include "engine/math.h"
#include "engine/ordered.h"
#include "engine/random.h"
#include <cassert>
#include <span>
#include <stdexcept>
#include <vector>

namespace Kestrane::MathExtensions {

// The game's one random source, so that a seed repeats a whole run.
struct Random {
	int Next(int from, int below) const { return RandomInt(from, below); }
	int Next(int below) const { return RandomInt(0, below); }
	double NextDouble() const { return RandomDouble(); } // in [0, 1)
};
inline Random GetRandom() { return {}; }

// The lower bound counts first, and what isn't a number becomes it.
template <class T> T Clamp(T val, T lower, T upper) {
	if (!(val >= lower)) return lower;
	return val <= upper ? val : upper;
}

std::vector<int> GetRandomValue(int min, int max, int count); // in [min, max)
// Different ones, in the order drawn; fewer than asked for when there are no more.
OrderedSet<int> GetUniqueRandomValue(int min, int max, int count, const std::vector<int>& exception = {});
std::vector<int> GetUniqueRandomValueArr(
	int min, int max, int count, const std::vector<int>& exception = {}); // filled up with 0

} // namespace Kestrane::MathExtensions

namespace Kestrane::FloatExt {

float GetNearestPointf(float candidate, std::span<const float> lists); // the first of equally near ones
inline Vector2 ToVector2(float v) { return {v, v}; }
Vector2 ToVector2(std::span<const float> v); // a single value is x
Color ToColor(std::span<const float> f);
float Round(float f, int digits);                        // halves to the even neighbour
double ToDouble(float v, int numberAfterComa);           // the same; unchanged with 0
float WrapAngle(float angle);                            // a turn above 180 becomes the other way round
float AngleBetween(float x, float y, float angleOffset); // of a direction, in [0, 360)
inline float Multiply(float v, float multiplier) { return v * multiplier; }
inline float Half(float v) { return v * 0.5f; }
inline float Random(float min, float max) { return RandomFloat(min, max); }
inline float Random(float v) { return RandomFloat(-v, v); }

} // namespace Kestrane::FloatExt

namespace Kestrane::IntExt {

void Loop(int val, const std::function<void(int)>& each);
void LoopReverse(int val, const std::function<void(int)>& each); // from val - 1 down to 0
int GetNearestPointi(int candidate, std::span<const int> list);  // the first of equally near ones
inline int Flip(int i) { return -i; }
inline bool IsWithin(int val, int lower, int upper) { return lower <= val && val <= upper; }
std::string SecToString(int sec); // 3725: "2:05", without the hours
int PrevPowerOfTwo(int v);
bool IsPowerOfTwo(int x);
inline bool ToBool(int candidate) { return candidate != 0; }

} // namespace Kestrane::IntExt

namespace Kestrane::BoolExt {

inline int ToInt(bool boolean) { return boolean; }

} // namespace Kestrane::BoolExt
