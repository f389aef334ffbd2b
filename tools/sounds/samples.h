#pragma once

// Samples, and what shapes them one by one.

#include <cmath>
#include <filesystem>
#include <numbers>
#include <string>
#include <vector>

using std::numbers::pi;

constexpr double SampleRate = 44100;
using Samples = std::vector<float>;
using Channels = std::vector<Samples>; // one, or left and right; all as long

Channels ReadWav(const std::filesystem::path& file);
void WriteWav(const std::filesystem::path& file, const Channels& channels);

// The one random source. Its seed is a recipe's name: the same text always gives the same clip, another take another.
void SeedRandom(const std::string& name, double take = 0);
double RandomShare(); // 0 to 1
double RandomSwing(); // -1 to 1

// From 0 to 1, gently at both ends.
inline double Rise(double way) { return 0.5 - 0.5 * std::cos(pi * way); }

// Wanders slowly between -1 and 1, and turns so many times a second.
class Drift {
public:
	double Next(double rate);

private:
	double m_from = 0, m_to = 0, m_way = 1;
};

// Parts what is below, around and above a frequency. The sharper, the more it rings there.
class Filter {
public:
	double low = 0, band = 0, high = 0;
	void Step(double sample, double frequency, double sharpness);

private:
	double m_lastBand = 0, m_lastLow = 0;
};
void KeepOnly(double Filter::*part, Samples& samples, double frequency); // &Filter::low: what is below

// Does the same to every sample: two poles and two zeros, in the usual letters.
class FixedFilter {
public:
	FixedFilter(double b0, double b1, double b2, double a1, double a2) : m_b{b0, b1, b2}, m_a{a1, a2} {}
	double Step(double sample);

private:
	double m_b[3], m_a[2], m_next = 0, m_later = 0;
};
