#include "engine/random.h"
#include <random>

static std::mt19937_64& Source() {
	static std::mt19937_64 source{std::random_device{}()};
	return source;
}

void SeedRandom(uint64_t seed) { Source().seed(seed); }
double RandomDouble() { return double(Source()() >> 11) / double(1ull << 53); }
float RandomFloat(float from, float to) { return from + (to - from) * float(RandomDouble()); }
int RandomInt(int from, int below) {
	return below <= from ? from : from + int(Source()() % (uint64_t(below) - uint64_t(from)));
}
