#pragma once

// How loud and how high a sound is.

#include "tools/sounds/samples.h"
#include <functional>

double Decibels(double amplitude);
double Amplitude(double decibels);
double Peak(const Samples& samples);

// In LUFS: of the loudest so many seconds (for an effect 0.2, about what the ear sums up), or of the whole.
constexpr double Whole = 0;
double Loudness(const Channels& channels, double seconds);

// Hands on how strong each frequency is, again and again from the beginning of a sound to its end.
void ForEachFrequency(const Samples& samples, const std::function<void(double frequency, double power)>& use);
