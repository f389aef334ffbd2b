/*
 * Makes a sustained note sample by sample. Pitch curve, scoop, vibrato and drift give a frequency,
 * which advances one running phase; a stack of harmonics is summed from that phase, breath noise
 * may be added, and envelope and tremolo set the loudness. With formants, the harmonic strengths
 * are worked out again as the pitch moves. In a loop the pitch is pinned first, so that whole
 * waves fit.
 */
#include "tools/sounds/voices/voice.h"
#include <algorithm>

// Something blown, sung or bowed.
class Tone : public Voice {
	Curve m_pitch = m_line.Pitch("f", "440");
	Envelope m_envelope{m_line, m_note, ".01,.1,.1"};
	Wave m_vibrato = ReadWave("vib");           // in cents
	Wave m_tremolo = ReadWave("trem");          // of its loudness, 0 to 1
	double m_scoop = m_line.Number("scoop", 0); // cents that it's lower at first
	double m_drift = m_line.Number("drift", 5); // cents that it wanders up or down
	double m_breath = m_line.Number("breath", 0);

	// How strong each harmonic is; or where a throat rings, in Hz, and how much fainter it is further up.
	std::vector<double> m_harmonics = m_line.Numbers("harm", "1,.18,.06,.02");
	std::vector<double> m_formants = m_line.Numbers("form", "0");
	double m_tilt = m_line.Number("tilt", 1);

	double m_transposed = Transposed(m_pitch), m_phase = 0;
	Drift m_pitchDrift, m_loudnessDrift;
	Filter m_nearBreath, m_highBreath;

public:
	using Voice::Voice;

	Samples Play() override {
		bool isSung = m_formants[0] > 0;
		if (isSung) m_harmonics.assign(40, 0);
		if (m_isBed) HoldPitch();
		Samples samples(size_t(m_envelope.Length() * SampleRate));
		for (size_t i = 0; i < samples.size(); i++) {
			double time = i / SampleRate, frequency = Frequency(time);
			// The phase is added up rather than computed from time, so a changing pitch bends the
			// wave without a jump.
			m_phase = std::fmod(m_phase + 2 * pi * frequency / SampleRate, 2 * pi);
			// Harmonics above 9000 Hz are left out: at 440 Hz, 20 may sound.
			size_t audible = std::min(m_harmonics.size(), size_t(9000 / frequency));
			if (isSung && i % 64 == 0) ShapeThroat(frequency, audible);
			double sample = Harmonics(m_phase, m_harmonics, audible);
			if (m_breath > 0) sample += m_breath * Breath(frequency);
			samples[i] = float(sample * Loudness(time));
		}
		return samples;
	}

private:
	void HoldPitch() {
		// A 2 s loop turns 440.3 Hz into 440.5, which is 881 whole waves. The transposition is now
		// in the point, so it must not count again.
		m_pitch.points = {{0, InLoop(m_pitch.At(0) * m_transposed)}};
		m_transposed = 1;
		m_drift = 0;
	}

	double Frequency(double time) {
		double grown =
			m_note.length > 0 ? std::min(1.0, time / 0.35) : 1; // a player lets a note speak before shaking it
		double cents = -m_scoop * std::exp(-time / 0.035) + m_vibrato.extent * grown * m_vibrato.At(time) +
			m_drift * m_pitchDrift.Next(6);
		return m_pitch.At(time) * m_transposed * std::pow(2, cents / 1200);
	}

	void ShapeThroat(double frequency, size_t audible) {
		for (size_t i = 0; i < audible; i++) {
			double strength = 0.02;
			for (size_t k = 0; k < m_formants.size(); k++) {
				// A formant at 1000 Hz is 180 wide: a harmonic 180 Hz off it gets half its
				// strength.
				double off = (frequency * (i + 1) - m_formants[k]) / (90 + m_formants[k] * 0.09);
				strength += 1 / (1 + off * off) / (k + 1);
			}
			m_harmonics[i] = strength / std::pow(i + 1, m_tilt);
		}
	}

	double Breath(double frequency) {
		double noise = RandomSwing();
		m_nearBreath.Step(noise, frequency, 5);
		m_highBreath.Step(noise, std::min(frequency * 2.5, 5000.0), 1);
		return m_nearBreath.band * 5 + m_highBreath.band * 0.5;
	}

	double Loudness(double time) {
		double loudness = m_envelope.At(time) * m_tremolo.Loudness(time);
		// Random drift would end elsewhere than it began, and a loop would jump there.
		return m_isBed ? loudness : loudness * (1 + 0.06 * m_loudnessDrift.Next(9));
	}
};

VOICE(Tone, "tone")
