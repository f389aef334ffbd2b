#include "tools/sounds/measure.h"
#include "tools/sounds/synth.h"
#include <algorithm>
#include <complex>
#include <cstdio>

double Decibels(double amplitude) { return 20 * std::log10(amplitude + 1e-9); }
double Amplitude(double decibels) { return std::pow(10, decibels / 20); }

double Peak(const Samples& samples) {
	float peak = 0;
	for (float sample : samples) peak = std::max(peak, std::abs(sample));
	return peak;
}

// ---- Loudness, as ITU-R BS.1770 has it

// The ear hears high sounds louder, and hardly any below 40 Hz. Letters and numbers are the standard's.
static Samples AsHeard(const Samples& samples) {
	double K = std::tan(pi * 1681.974450955533 / SampleRate), Q = 0.7071752369554196;
	double V = Amplitude(3.999843853973347), B = std::pow(V, 0.4996667741545416), a0 = 1 + K / Q + K * K;
	FixedFilter high{(V + B * K / Q + K * K) / a0, 2 * (K * K - V) / a0, (V - B * K / Q + K * K) / a0,
		2 * (K * K - 1) / a0, (1 - K / Q + K * K) / a0};
	K = std::tan(pi * 38.13547087602444 / SampleRate), Q = 0.5003270373238773, a0 = 1 + K / Q + K * K;
	FixedFilter low{1, -2, 1, 2 * (K * K - 1) / a0, (1 - K / Q + K * K) / a0};
	Samples heard;
	for (float sample : samples) heard.push_back(float(low.Step(high.Step(sample))));
	return heard;
}

static double Lufs(double power) { return -0.691 + 10 * std::log10(power + 1e-12); }

static double MeanAbove(const std::vector<double>& powers, double lufs) {
	double sum = 0;
	int count = 0;
	for (double power : powers)
		if (Lufs(power) > lufs) sum += power, count++;
	return count ? sum / count : 0;
}

double Loudness(const Channels& channels, double seconds) {
	size_t length = channels[0].size(), window = size_t((seconds == Whole ? 0.4 : seconds) * SampleRate);
	std::vector<double> sums(length + 1); // of the power up to each sample
	for (const Samples& channel : channels) {
		double sum = 0;
		Samples heard = AsHeard(channel);
		for (size_t i = 0; i < length; i++) {
			sum += double(heard[i]) * heard[i];
			sums[i + 1] += sum;
		}
	}
	std::vector<double> powers;
	for (size_t i = 0; i == 0 || i + window <= length + window / 8; i += window / 8)
		powers.push_back((sums[std::min(length, i + window)] - sums[std::min(length, i)]) / window);
	if (seconds != Whole) return Lufs(std::ranges::max(powers));
	return Lufs(MeanAbove(powers, Lufs(MeanAbove(powers, -70)) - 10));
}

// ---- Frequencies

static void Transform(std::vector<std::complex<double>>& values) {
	size_t count = values.size();
	for (size_t i = 1, k = 0; i < count; i++) {
		size_t bit = count / 2;
		for (; k & bit; bit /= 2) k ^= bit;
		k ^= bit;
		if (i < k) std::swap(values[i], values[k]);
	}
	for (size_t length = 2; length <= count; length *= 2)
		for (size_t begin = 0; begin < count; begin += length)
			for (size_t i = begin; i < begin + length / 2; i++) {
				auto& even = values[i];
				auto& odd = values[i + length / 2];
				std::complex<double> turned = odd * std::polar(1.0, -2 * pi * (i - begin) / length);
				odd = even - turned;
				even += turned;
			}
}

void ForEachFrequency(const Samples& samples, const std::function<void(double, double)>& use) {
	constexpr size_t window = 2048;
	for (size_t begin = 0; begin == 0 || begin + window / 2 < samples.size(); begin += window / 2) {
		std::vector<std::complex<double>> values(window);
		for (size_t i = 0; i < window && begin + i < samples.size(); i++)
			values[i] = samples[begin + i] * Rise(2.0 * i / window);
		Transform(values);
		for (size_t i = 1; i < window / 2; i++) use(i * SampleRate / window, std::norm(values[i]));
	}
}

// ---- The figures of a clip

// How much of a step there is where a loop begins anew. Below 1 it's none that the clip doesn't make anyway.
static double Seam(const Samples& samples) {
	std::vector<float> steps{0};
	for (size_t i = 1; i < samples.size(); i++) steps.push_back(std::abs(samples[i] - samples[i - 1]));
	std::ranges::sort(steps);
	return std::abs(samples.front() - samples.back()) / (steps[size_t(samples.size() * 0.99)] + 1e-6);
}

void Measure(const std::filesystem::path& wav) {
	Channels channels = ReadWav(wav), onTablet = channels;
	for (Samples& channel : onTablet) KeepOnly(&Filter::high, channel, 400);
	const Samples& samples = channels[0];
	double peak = 0, mean = 0, power = 0, centroid = 0, above6k = 0;
	for (const Samples& channel : channels) peak = std::max(peak, Peak(channel));
	for (float sample : samples) mean += sample / samples.size();
	ForEachFrequency(samples, [&](double frequency, double strength) {
		power += strength;
		centroid += strength * frequency;
		if (frequency > 6000) above6k += strength;
	});
	auto reaches = [&](double part) {
		auto first = std::ranges::find_if(samples, [=](float sample) { return std::abs(sample) >= peak * part; });
		return (first - samples.begin()) / SampleRate * 1000;
	};
	printf("%-22s len %6.2f  peak %6.1f  L200 %6.1f  M %6.1f  I %6.1f  tablet %6.1f  onset %5.1fms  att %6.1fms  "
		   "centroid %5.0f  >6k %5.2f%%  dc %.4f  first %5.1f last %5.1f  seam %.2f\n",
		wav.stem().c_str(), samples.size() / SampleRate, Decibels(peak), Loudness(channels, 0.2),
		Loudness(channels, 0.4), Loudness(channels, Whole), Loudness(onTablet, 0.2), reaches(0.1), reaches(0.6),
		centroid / power, 100 * above6k / power, mean, Decibels(std::abs(samples.front())),
		Decibels(std::abs(samples.back())), Seam(samples));
}
