#pragma once

#include <cstdint>

// The one random source. Tests seed it.
void SeedRandom(uint64_t seed);
int RandomInt(int from, int below);      // from when the range is empty
float RandomFloat(float from, float to); // both ends can come
double RandomDouble();                   // in [0, 1)
