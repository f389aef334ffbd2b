#include "tools/sounds/voices/voice.h"
#include <algorithm>
#include <complex>
#include <stdexcept>

// One of the tones that a thing has when it's hit.
struct Mode {
	double ratio, strength; // compared with the lowest
	double ring;            // seconds until it has faded by 60 dB, if the lowest has 440 Hz
};

// clang-format off
static const std::map<std::string, std::vector<Mode>> materials = {
	{"wood",    {{1, 1, .17}, {2.42, .7, .11}, {3.9, .5, .08}, {5.6, .36, .06}, {7.4, .22, .04}, {9.7, .1, .03}}},
	{"box",     {{1, .85, .22}, {1.47, .8, .17}, {2.09, .7, .14}, {2.86, .55, .11}, {3.7, .42, .08}, {5.1, .3, .06},
	             {7.3, .16, .04}}},
	{"marimba", {{1, 1, .95}, {2, .05, .3}, {3.98, .36, .24}, {9.4, .16, .08}}},
	{"kalimba", {{1, 1, 1.1}, {2, .16, .6}, {3, .06, .3}, {5.6, .24, .13}, {9.8, .09, .06}}},
	{"toy",     {{1, 1, 1.2}, {2.004, .52, .85}, {3.01, .26, .5}, {5.42, .32, .28}, {8.9, .14, .12}}},
	{"bell",    {{1, 1, 1.9}, {2, .28, 1.2}, {2.76, .5, .9}, {5.4, .3, .45}, {8.93, .12, .2}}},
	{"glass",   {{1, 1, .7}, {2.32, .48, .42}, {4.25, .28, .2}, {6.63, .13, .1}}},
	{"tin",     {{1, 1, .36}, {1.52, .55, .3}, {2.41, .6, .24}, {3.37, .42, .18}, {4.71, .28, .12}, {6.3, .16, .08}}},
	{"skin",    {{1, 1, .36}, {1.59, .6, .2}, {2.14, .4, .15}, {2.65, .3, .1}, {3.5, .18, .07}}},
	{"felt",    {{1, 1, .16}, {1.52, .5, .1}, {2.2, .25, .06}}},
};
// clang-format on

static std::vector<Mode> StringPluckedAt(double place) {
	std::vector<Mode> modes;
	for (int i = 1; i <= 18; i++) {
		double ratio = i * std::sqrt(1 + 0.00012 * i * i);
		double strength = std::abs(std::sin(pi * i * place)) / std::pow(i, 1.35);
		modes.push_back({ratio, strength, 1.5 / (1 + 0.16 * i * i * 0.5)});
	}
	return modes;
}

// Something hit or plucked.
class Strike : public Voice {
	std::string m_material = m_line.Text("mat", "wood"); // one of the above, or "string",
	double m_pluckedAt = m_line.Number("pos", 0.27);     // which is plucked at this part of its length
	Curve m_pitch = m_line.Pitch("f", "440");
	double m_bend = m_line.Number("bend", 0);          // semitones that it's higher at first,
	double m_bendTime = m_line.Number("bendt", 0.025); // and how soon it settles, in seconds
	double m_ring = m_line.Number("d", 1);             // how long it rings, compared with its material
	double m_hardness = m_line.Number("hard", 2500);   // Hz; a harder mallet wakes higher tones
	double m_attack = m_line.Number("at", 0.0015);     // seconds
	double m_beat = m_line.Number("beat", 0.0012);     // how far apart the two waves of each tone are

	// The touch itself is a puff of soft noise.
	double m_click = m_line.Number("click", 0.25);
	double m_clickPitch = m_line.Number("clickf", std::min(m_hardness * 1.2, 5200.0));
	double m_clickTime = m_line.Number("clickt", 0.012);

	double m_lowest = (m_note.pitch > 0 ? m_note.pitch : m_pitch.At(0)) * m_note.interval;
	double m_stretch = m_ring * std::pow(440 / m_lowest, 0.45); // low notes ring longer
	Samples m_samples;

public:
	using Voice::Voice;

	Samples Play() override {
		std::vector<Mode> modes = Modes();
		double longest = std::ranges::max(modes, {}, &Mode::ring).ring;
		m_samples.resize(size_t(std::min(6.0, longest * m_stretch * 1.05 + 0.03) * SampleRate));
		for (const Mode& mode : modes) AddMode(mode, &mode == &modes[0]);
		if (m_click > 0) AddClick();
		SoftenAttack();
		return m_samples;
	}

private:
	std::vector<Mode> Modes() const {
		if (m_material == "string") return StringPluckedAt(m_pluckedAt);
		auto known = materials.find(m_material);
		if (known == materials.end()) throw std::runtime_error("no material " + m_material);
		return known->second;
	}

	// No two hits are quite alike. One wave would be a bare sine; two that are close shimmer slowly.
	void AddMode(const Mode& mode, bool isLowest) {
		double frequency = m_lowest * mode.ratio * (isLowest ? 1 : 1 + 0.004 * RandomSwing());
		if (frequency > 11000) return;
		double strength = mode.strength * std::exp(-(frequency - m_lowest) / m_hardness);
		if (!isLowest) strength *= 1 + 0.2 * RandomSwing();
		double fading = 6.9 / (mode.ring * m_stretch), apart = isLowest ? 0.6 : 1;
		AddWave(frequency * (1 - m_beat * 0.3 * apart), strength * 0.7, fading, 1);
		double phase = RandomSwing() * 0.6;
		std::complex<double> start(std::cos(phase), std::sin(phase) * 0.9);
		AddWave(frequency * (1 + m_beat * apart), strength * 0.3, fading * 1.15, start);
	}

	void AddWave(double frequency, double strength, double fading, std::complex<double> wave) {
		double fade = std::exp(-fading / SampleRate);
		std::complex<double> turn;
		for (size_t i = 0; i < m_samples.size() && strength > 1e-5; i++, strength *= fade) {
			if (i % 32 == 0) {
				turn = std::polar(1.0, Turn(frequency, i / SampleRate));
				wave *= 1.5 - 0.5 * std::norm(wave); // back to length 1, from which it strays
			}
			m_samples[i] += float(strength * wave.imag());
			wave *= turn;
		}
	}

	// How far a wave turns from one sample to the next.
	double Turn(double frequency, double time) const {
		double bend = std::pow(2, m_bend / 12 * std::exp(-time / m_bendTime));
		return 2 * pi * frequency * bend / SampleRate * (m_pitch.At(time) / m_pitch.At(0));
	}

	void AddClick() {
		Filter filter;
		for (size_t i = 0; i < m_samples.size() && i < m_clickTime * 6 * SampleRate; i++) {
			filter.Step(RandomSwing(), m_clickPitch, 0.8);
			m_samples[i] += float(m_click * 4 * filter.band * std::exp(-(i / SampleRate) / m_clickTime * 1.6));
		}
	}

	void SoftenAttack() {
		double length = m_attack * SampleRate;
		for (size_t i = 0; i < m_samples.size() && i < length; i++) m_samples[i] *= float(Rise(i / length));
	}
};

VOICE(Strike, "strike")
