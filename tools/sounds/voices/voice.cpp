/*
 * Turns a line and a note into finished samples: the voice registered under the line's word plays,
 * then filters and gain are applied. The rest is shared by the voices: transposing, fitting rates
 * into a loop, summing harmonics and shaping loudness.
 */
#include "tools/sounds/voices/voice.h"
#include "tools/sounds/measure.h"
#include <algorithm>
#include <utility>

static std::map<std::string, MakeVoice>& Voices() {
	// Built on first use, because voices register from static initialisers in other files, whose
	// order isn't fixed.
	static std::map<std::string, MakeVoice> voices;
	return voices;
}

bool AddVoice(const std::string& word, MakeVoice make) { return Voices().emplace(word, make).second; }
bool IsVoice(const Line& line) { return Voices().contains(line.kind); }

Samples PlayLine(const Line& line, const Note& note) {
	Samples samples = Voices().at(line.kind)(line, note)->Play();
	if (double highest = line.Number("lp", 0); highest > 0) KeepOnly(&Filter::low, samples, highest);
	if (double lowest = line.Number("hp", 0); lowest > 0) KeepOnly(&Filter::high, samples, lowest);
	// Measured after the filters, so that they don't change the final peak. The lower bound keeps
	// silence from dividing by zero.
	double gain = line.Number("a", 1) * note.strength / std::max(Peak(samples), 1e-9);
	for (float& sample : samples) sample = float(sample * gain);
	return samples;
}

// ---- What voices have in common

double Voice::Transposed(const Curve& pitch) const {
	return m_note.interval * (m_note.pitch > 0 ? m_note.pitch / pitch.At(0) : 1);
}

// In a 2 s loop 5.3 becomes 5.5, which is 11 rounds. The loop must be longer than 0.
double Voice::InLoop(double rate) const { return std::round(rate * m_note.loop) / m_note.loop; }

Wave Voice::ReadWave(const std::string& key) const {
	std::vector<double> numbers = m_line.Numbers(key, "0,0", 2);
	return {m_isBed ? InLoop(numbers[0]) : numbers[0], numbers[1]};
}

double Harmonics(double phase, const std::vector<double>& strengths, size_t count) {
	double sum = 0, last = 0, sine = std::sin(phase), twiceCosine = 2 * std::cos(phase);
	for (size_t i = 0; i < count; i++) {
		sum += strengths[i] * sine;
		// sin((n+1)x) = 2cos(x)sin(nx) - sin((n-1)x), so one sine and one cosine serve all
		// harmonics.
		last = std::exchange(sine, twiceCosine * sine - last);
	}
	return sum;
}

Envelope::Envelope(const Line& line, const Note& note, const std::string& otherwise) {
	if (line.Has("bed")) {
		m_curve.points = {{0, 1}, {note.loop, 1}};
	} else if (line.Has("amp")) {
		m_curve = line.Course("amp", "");
	} else {
		std::vector<double> seconds = line.Numbers("env", otherwise, 3);
		m_attack = seconds[0], m_hold = seconds[1], m_release = seconds[2];
		// Held for .5 with an attack of .01, the hold is .49: the release starts when the note
		// ends.
		if (note.length > 0) m_hold = std::max(0.0, note.length - m_attack);
	}
}

double Envelope::Length() const {
	return m_curve.points.empty() ? m_attack + m_hold + m_release : m_curve.points.back().time;
}

double Envelope::At(double time) const {
	if (!m_curve.points.empty()) return m_curve.At(time);
	if (time < m_attack) return Rise(time / m_attack);
	if (time < m_attack + m_hold) return 1;
	double way = (time - m_attack - m_hold) / m_release;
	// The exponential alone would stop at 0.7 %; the cubic factor takes it to 0.
	return way >= 1 ? 0 : std::exp(-5 * way) * (1 - way * way * way);
}
