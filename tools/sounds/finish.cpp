#include "tools/sounds/finish.h"
#include "tools/sounds/measure.h"
#include <algorithm>
#include <array>

// A loop runs through twice, so that what is left of its end is heard at its beginning.
template <class Step> static void RunThrough(Samples& samples, bool isLoop, Step step) {
	if (isLoop)
		for (float sample : samples) step(sample);
	for (float& sample : samples) sample = float(step(sample));
}

// ---- The room: eight damped delays that feed one another

class Room {
public:
	explicit Room(double seconds) {
		static constexpr int lengths[] = {443, 577, 701, 839, 983, 1129, 1297, 1471};
		for (size_t i = 0; i < m_delays.size(); i++) {
			m_delays[i].samples.resize(lengths[i]);
			m_delays[i].feedback = std::pow(10, -3 * lengths[i] / SampleRate / seconds);
		}
	}

	std::array<double, 2> Step(double sample) {
		std::array<double, 2> heard{}; // left and right. The signs differ, or the delays would sound like one
		double sum = 0;
		for (size_t i = 0; i < m_delays.size(); i++) {
			Delay& delay = m_delays[i];
			double late = delay.samples[delay.at];
			delay.damped += 0.42 * (late - delay.damped);
			sum += delay.damped * delay.feedback;
			heard[i % 2] += i & 2 ? -late : late;
		}
		for (size_t i = 0; i < m_delays.size(); i++) {
			Delay& delay = m_delays[i];
			delay.samples[delay.at] = float(sample * (i & 4 ? -0.5 : 0.5) + delay.damped * delay.feedback - sum * 0.25);
			delay.at = (delay.at + 1) % delay.samples.size();
		}
		return heard;
	}

private:
	struct Delay {
		Samples samples;
		size_t at = 0;
		double damped = 0, feedback = 0;
	};
	std::array<Delay, 8> m_delays;
};

void AddRoom(const Samples& dry, Channels& channels, double share, double seconds, bool isLoop) {
	Room room(seconds);
	if (isLoop)
		for (float sample : dry) room.Step(sample);
	for (size_t i = 0; i < dry.size(); i++) {
		auto heard = room.Step(dry[i]);
		for (size_t side = 0; side < channels.size(); side++) channels[side][i] += float(share * heard[side]);
	}
}

// ---- Its colour

// Rounded, and without the rumble that only costs loudness.
void Soften(Channels& channels, double highest, double warmth, bool isLoop) {
	for (Samples& samples : channels) {
		double peak = Peak(samples) + 1e-9;
		if (warmth > 0)
			for (float& sample : samples) sample = float(std::tanh(sample / peak * (1 + 2 * warmth)));
		Filter high, low;
		RunThrough(samples, isLoop, [&](float sample) {
			high.Step(sample, highest, 0.6);
			low.Step(high.low, 45, 0.7);
			return low.high;
		});
	}
}

static double ShareOfAir(const Samples& samples) {
	double all = 1e-12, air = 0;
	ForEachFrequency(samples, [&](double frequency, double power) {
		all += power;
		if (frequency > 4000) air += power;
	});
	return air / all;
}

// Crisp, not sharp: what is dull is lifted above 3.5 kHz, by 9 dB at most, until a hundredth of its energy is air.
void Brighten(Samples& samples, bool isLoop) {
	double lift = std::min(9.0, 10 * std::log10(0.011 / (ShareOfAir(samples) + 1e-9)));
	if (lift <= 0) return;
	// A shelf, in the usual letters
	double A = std::pow(10, lift / 40), w = 2 * pi * 3500 / SampleRate, c = std::cos(w);
	double r = 2 * std::sqrt(A) * std::sin(w) / std::sqrt(2), a0 = (A + 1) - (A - 1) * c + r;
	FixedFilter shelf{A * ((A + 1) + (A - 1) * c + r) / a0, -2 * A * ((A - 1) + (A + 1) * c) / a0,
		A * ((A + 1) + (A - 1) * c - r) / a0, 2 * ((A - 1) - (A + 1) * c) / a0, ((A + 1) - (A - 1) * c - r) / a0};
	RunThrough(samples, isLoop, [&](float sample) { return shelf.Step(sample); });
}

// ---- Its level

// A slow hand on the fader leans on the loudest fifths of a second, so that effects keep their room.
void Even(Channels& loop) {
	size_t length = loop[0].size(), reach = size_t(0.1 * SampleRate);
	std::vector<double> powers(length);
	double mean = 0, sum = 0;
	for (size_t i = 0; i < length; i++) {
		for (const Samples& samples : loop) powers[i] += double(samples[i]) * samples[i];
		mean += powers[i] / length;
	}
	for (size_t i = 0; i < 2 * reach; i++) sum += powers[(i + length - reach) % length];
	for (size_t i = 0; i < length; i++) {
		auto gain = float(std::pow(std::max(1.0, sum / (2 * reach) / (mean * 1.5)), -0.35));
		for (Samples& samples : loop) samples[i] *= gain;
		sum += powers[(i + reach) % length] - powers[(i + length - reach) % length];
	}
}

void Amplify(Channels& channels, double decibels) {
	auto gain = float(Amplitude(decibels));
	for (Samples& samples : channels)
		for (float& sample : samples) sample *= gain;
}

// Turns peaks down smoothly, a moment before they come.
void Limit(Channels& channels, double decibels, bool isLoop) {
	const long length = long(channels[0].size()), reach = long(0.003 * SampleRate);
	double highest = Amplitude(decibels);
	Samples wanted(length, 1), lowest(length, 1);
	for (const Samples& samples : channels)
		for (long i = 0; i < length; i++)
			wanted[i] = float(std::min<double>(wanted[i], highest / std::max(1e-9f, std::abs(samples[i]))));
	if (std::ranges::min(wanted) >= 1) return;
	auto at = [&](const Samples& gains, long i) {
		return gains[isLoop ? (i + length) % length : std::clamp<long>(i, 0, length - 1)];
	};
	for (long i = 0; i < length; i++)
		for (long k = i - reach; k <= i + reach; k++) lowest[i] = std::min(lowest[i], at(wanted, k));
	double sum = 0;
	for (long k = -reach; k <= reach; k++) sum += at(lowest, k);
	for (long i = 0; i < length; i++) {
		for (Samples& samples : channels) samples[i] *= float(sum / (2 * reach + 1));
		sum += at(lowest, i + reach + 1) - at(lowest, i - reach);
	}
}
