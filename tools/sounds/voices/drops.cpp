#include "tools/sounds/voices/voice.h"
#include <algorithm>

// A cloud of water bubbles.
class Drops : public Voice {
	int m_count = int(m_line.Number("n", 12));
	double m_length = m_line.Number("len", 0.3); // seconds from the first to the last
	double m_skew = m_line.Number("skew", 1.6);  // above 1 most of them come early
	double m_lowest = m_line.Number("lo", 400);  // Hz
	double m_highest = m_line.Number("hi", 1800);
	double m_rise = m_line.Number("rise", 5); // semitones that each goes up
	double m_ring = m_line.Number("ring", 1); // how long each sounds, compared with a real one

	Samples m_samples;

public:
	using Voice::Voice;

	Samples Play() override {
		m_samples.resize(size_t((m_length + 0.35 * m_ring) * SampleRate));
		for (int i = 0; i < m_count; i++)
			AddDrop(i ? m_length * std::pow((i + RandomShare() - 0.5) / m_count, m_skew) : 0);
		return m_samples;
	}

private:
	void AddDrop(double begin) {
		double height = RandomShare(), frequency = m_note.interval * m_lowest * std::pow(m_highest / m_lowest, height);
		double strength = (0.25 + 0.75 * RandomShare()) * (1.15 - 0.6 * height);
		double ring = m_ring * (0.02 + 18 / frequency) * (0.7 + 0.6 * RandomShare()), length = ring * 3.5;
		double rise = m_rise * (0.5 + RandomShare()), phase = 0;
		size_t first = size_t(begin * SampleRate);
		for (size_t i = 0; i < size_t(length * SampleRate) && first + i < m_samples.size(); i++) {
			double time = i / SampleRate, fade = std::exp(-time / ring);
			phase += 2 * pi * frequency * std::pow(2, rise / 12 * (1 - fade)) / SampleRate;
			double wave = std::sin(phase) + 0.12 * std::sin(2 * phase);
			m_samples[first + i] += float(strength * wave * std::min(1.0, time / 0.0018) * fade * (1 - time / length));
		}
	}
};

VOICE(Drops, "drops")
