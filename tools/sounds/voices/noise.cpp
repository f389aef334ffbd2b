#include "tools/sounds/voices/voice.h"
#include <algorithm>

// Air, cloth, sand, steam.
class Noise : public Voice {
	Curve m_pitch = m_line.Pitch("f", "1500");
	Curve m_sharpness = m_line.Course("q", ".8");   // the higher, the more it whistles
	std::string m_part = m_line.Text("type", "bp"); // what is heard: bp around the pitch, lp below it, hp above it
	Envelope m_envelope{m_line, {.loop = m_note.loop}, ".003,.02,.1"}; // a brush stroke has its own length
	Wave m_tremolo = ReadWave("trem");                                 // of its loudness, 0 to 1
	std::vector<double> m_rough = m_line.Numbers("rough", "0,0", 2);   // like a tremolo, but never the same
	std::vector<double> m_grains = m_line.Numbers("grain", "0,8", 2);  // so many a second, of so many milliseconds

	double m_pink = 0, m_grain = 0, m_heardGrain = 0;
	Filter m_first, m_second;
	Drift m_drift;

public:
	using Voice::Voice;

	Samples Play() override {
		double overlap = m_isBed ? std::min(0.4, m_note.loop * 0.4) : 0;
		Samples samples(size_t((m_envelope.Length() + overlap) * SampleRate));
		for (size_t i = 0; i < samples.size(); i++) {
			double time = i / SampleRate, sample = Hiss(time);
			samples[i] = float(sample * Loudness(time));
		}
		if (m_isBed) Join(samples);
		return samples;
	}

private:
	double Hiss(double time) {
		double frequency = m_pitch.At(m_isBed ? 0 : time) * m_note.interval, sharpness = m_sharpness.At(time);
		double white = RandomSwing();
		m_pink += 0.12 * (white - m_pink);
		m_first.Step(white * 0.45 + m_pink * 1.3, frequency, sharpness); // darker than white: kinder to the ear
		m_second.Step(Part(m_first), frequency, sharpness * 0.8);
		return Part(m_second);
	}

	double Part(const Filter& filter) const {
		return m_part == "lp" ? filter.low : m_part == "hp" ? filter.high : filter.band;
	}

	double Loudness(double time) {
		double loudness = m_envelope.At(time);
		if (m_rough[1] > 0) loudness *= 1 - m_rough[1] * (0.5 + 0.5 * m_drift.Next(m_rough[0]));
		loudness *= m_tremolo.Loudness(time);
		return m_grains[0] > 0 ? loudness * Grain() : loudness;
	}

	double Grain() {
		if (RandomShare() < m_grains[0] / SampleRate) m_grain = std::max(m_grain, 0.25 + 0.75 * RandomShare());
		m_grain *= std::exp(-1 / (SampleRate * m_grains[1] * 0.001));
		m_heardGrain += 0.02 * (m_grain - m_heardGrain);
		return m_heardGrain;
	}

	// What is longer than the loop fades out while its beginning fades in.
	void Join(Samples& samples) const {
		size_t length = size_t(m_note.loop * SampleRate), overlap = samples.size() - length;
		for (size_t i = 0; i < overlap; i++) {
			double way = double(i) / overlap;
			samples[i] = float(samples[i] * std::sin(way * pi / 2) + samples[i + length] * std::cos(way * pi / 2));
		}
		samples.resize(length);
	}
};

VOICE(Noise, "noise")
