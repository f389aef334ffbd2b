#include "tools/sounds/voices/voice.h"
#include <algorithm>
#include <array>
#include <stdexcept>

// At which three frequencies a mouth rings, and how open it is.
static const std::map<char, std::array<double, 4>> mouths = {
	{'m', {280, 1000, 2200, 0.3}}, // shut
	{'u', {350, 800, 2300, 0.7}},
	{'o', {520, 920, 2500, 0.9}},
	{'a', {820, 1300, 2700, 1}},
	{'e', {560, 1850, 2700, 0.95}},
	{'i', {330, 2300, 3100, 0.8}},
};

// People and animals: a throat behind a mouth.
class Cry : public Voice {
	Curve m_pitch = m_line.Pitch("f", "300");
	std::string m_said = m_line.Text("say", "a"); // m>o@.1>a@.4: from one mouth of the above to the next
	double m_size = m_line.Number("size", 1);     // of the head: a mouse has .5, a cow 1.1
	double m_rasp = m_line.Number("rasp", 0);     // 0 to 1: a growl
	double m_breath = m_line.Number("breath", 0.03);
	double m_tilt = m_line.Number("tilt", 0.9); // how much fainter higher harmonics are
	Envelope m_envelope{m_line, m_note, ".01,.1,.1"};
	Wave m_vibrato = ReadWave("vib");            // in cents
	Wave m_tremolo = ReadWave("trem");           // of its loudness, 0 to 1
	double m_drift = m_line.Number("drift", 15); // cents that it wanders up or down

	double m_transposed = Transposed(m_pitch);
	std::array<Curve, 4> m_mouth;
	std::array<Filter, 3> m_resonances;
	Drift m_pitchDrift;
	double m_phase = 0, m_pulse = 1, m_strength = 1;
	bool m_isWeakPulse = false;

public:
	using Voice::Voice;

	Samples Play() override {
		ReadMouth();
		std::vector<double> harmonics;
		for (int i = 1; i <= 60; i++) harmonics.push_back(std::pow(i, -m_tilt));
		Samples samples(size_t(m_envelope.Length() * SampleRate));
		for (size_t i = 0; i < samples.size(); i++) {
			double time = i / SampleRate, frequency = Frequency(time);
			Pulse(frequency);
			size_t audible = std::min(harmonics.size(), size_t(9000 / frequency));
			double throat = Harmonics(2 * pi * m_phase, harmonics, audible) * m_strength + m_breath * 2 * RandomSwing();
			samples[i] = float(Mouth(throat, frequency, time) * m_envelope.At(time) * m_tremolo.Loudness(time));
		}
		return samples;
	}

private:
	void ReadMouth() {
		for (const std::string& sound : Split(m_said, '>')) {
			auto mouth = mouths.find(sound[0]);
			if (mouth == mouths.end()) throw std::runtime_error("no mouth says \"" + sound + "\"");
			double time = sound.size() > 2 ? ValueOf(sound.substr(2)) : 0;
			for (size_t i = 0; i < m_mouth.size(); i++) m_mouth[i].points.push_back({time, mouth->second[i]});
		}
	}

	double Frequency(double time) {
		double cents = m_vibrato.extent * m_vibrato.At(time) + m_drift * m_pitchDrift.Next(7);
		return m_pitch.At(time) * m_transposed * std::pow(2, cents / 1200);
	}

	// Each pulse of the throat has its own strength, and every other one is weaker.
	void Pulse(double frequency) {
		m_phase += frequency / SampleRate;
		if (m_phase >= 1) {
			m_phase -= 1;
			m_isWeakPulse = !m_isWeakPulse;
			m_pulse = 1 - m_rasp * (m_isWeakPulse ? 0.45 + 0.5 * RandomShare() : 0.4 * RandomShare());
		}
		m_strength += 0.03 * (m_pulse - m_strength);
	}

	double Mouth(double throat, double frequency, double time) {
		static constexpr std::array strengths = {1.0, -0.8, 0.45};
		double sum = 0;
		for (size_t i = 0; i < m_resonances.size(); i++) {
			double resonance = m_mouth[i].At(time) / m_size;
			if (i == 0) resonance = std::max(resonance, frequency); // it opens at least as wide as the note needs
			m_resonances[i].Step(throat, resonance, resonance / (80 + 0.08 * resonance));
			sum += m_resonances[i].band * strengths[i];
		}
		return (sum + 0.04 * throat) * m_mouth[3].At(time);
	}
};

VOICE(Cry, "cry")
