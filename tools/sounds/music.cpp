#include "tools/sounds/finish.h"
#include "tools/sounds/measure.h"
#include "tools/sounds/synth.h"
#include "tools/sounds/voices/voice.h"
#include <algorithm>
#include <cstdio>
#include <stdexcept>

// A tune is made from a score: settings (m_settings), and these lines.
//
//	include band.inc               the lines of another file
//	chord Am A2 E3 A3 C4           the notes of a chord, from low to high
//	inst harp gain=-10 pan=-.25    an instrument, with its voices on the next lines; named again, it only changes
//	section B like A               what is played in it follows; all else is as in A
//	harm | Am | F G |              the chords of each bar
//	harp | 3 . 456' - | E5 |       what an instrument plays; at the end of its line it begins again
//	flute off                      it's silent
//	form A B A                     the order of the sections
//
// The words of a bar share its time evenly. E5 is a note, C4+E4 are two at once, 456 the fourth to sixth of the chord,
// and x is the pitch that the instrument has by itself. A ' behind them is louder, a ` softer. A - holds the last one,
// and . is a rest. Bars may also stand between %.

struct Instrument {
	double gain = 0;      // decibels
	double pan = 0;       // -1 is left, 1 right
	double send = 0.3;    // how much the room hears of it
	double human = 0.006; // seconds that a note is early or late
	double strum = 0.014; // seconds from one note of a chord to the next
	std::vector<Line> layers;
};

using Words = std::vector<std::string>;
using Part = std::vector<Words>;             // by bar
using Section = std::map<std::string, Part>; // by instrument, and "harm"

// A word of a bar that sounds.
struct Entry {
	std::string word;
	double begin, end; // seconds
	size_t bar;        // of the section
	double place;      // in the bar, 0 to 1
};

template <class Value> static Value& Find(std::map<std::string, Value>& values, const std::string& name) {
	auto value = values.find(name);
	if (value == values.end()) throw std::runtime_error("nothing is called \"" + name + "\"");
	return value->second;
}

class Tune {
	double m_tempo = 100, m_beats = 4; // beats a minute, and in a bar
	double m_swing = 0;                // how much later than in its middle a beat is halved, 0 to 0.5
	double m_loudness = -23;           // LUFS
	double m_room = 0.2, m_echo = 1.1; // how much of the room is heard, and for how many seconds
	double m_softness = 8500;          // Hz above which it gets fainter
	const Settings m_settings{{"tempo", {&m_tempo}}, {"beats", {&m_beats}}, {"swing", {&m_swing}},
		{"loud", {&m_loudness}}, {"room", {&m_room, &m_echo}}, {"soft", {&m_softness}}};

	std::map<std::string, std::vector<double>> m_chords;
	std::map<std::string, Instrument> m_instruments;
	std::map<std::string, Section> m_sections;
	Words m_form;
	std::string m_instrument, m_section; // that are being read

	Channels m_sound;
	Samples m_send; // what the room hears

public:
	explicit Tune(const std::filesystem::path& score) {
		for (const Line& line : ReadLines(score)) Read(line);
		SeedRandom(score.stem().string());
	}

	Channels Make() {
		Play("");
		Amplify(m_sound, m_loudness - Loudness(m_sound, Whole));
		Limit(m_sound, -10, true);
		return m_sound;
	}

	double LoudnessOf(const std::string& instrument) {
		Play(instrument);
		return Loudness(m_sound, Whole);
	}

private:
	void Read(const Line& line);
	void ReadInstrument(const Line& line);
	void ReadPart(const Line& line);

	void Play(const std::string& onlyInstrument);
	double Time(size_t bar, double place) const;
	std::vector<Entry> EntriesOf(const Part& part, size_t firstBar, size_t bars) const;
	std::vector<double> Pitches(const std::string& word, const Entry& entry, const Part& harmony);
	void PlayEntry(const Instrument& instrument, const Entry& entry, const Part& harmony);
	void PlayNote(const Instrument& instrument, const Note& note, double begin);
};

// ---- Reading the score

void Tune::Read(const Line& line) {
	if (IsVoice(line)) Find(m_instruments, m_instrument).layers.push_back(line);
	else if (line.kind == "harm" || m_instruments.contains(line.kind)) ReadPart(line);
	else if (line.kind == "inst") ReadInstrument(line);
	else if (line.kind == "form") m_form = line.words;
	else if (line.kind == "chord") {
		for (size_t i = 1; i < line.words.size(); i++) m_chords[line.Name()].push_back(ValueOf(line.words[i]));
	} else if (line.kind == "section") {
		m_section = line.Name();
		if (line.words.size() > 2) m_sections[m_section] = Find(m_sections, line.words[2]);
	} else line.Set(m_settings);
}

void Tune::ReadInstrument(const Line& line) {
	m_instrument = line.Name();
	Instrument& instrument = m_instruments[m_instrument];
	instrument.gain = line.Number("gain", instrument.gain);
	instrument.pan = line.Number("pan", instrument.pan);
	instrument.send = line.Number("send", instrument.send);
	instrument.human = line.Number("human", instrument.human);
	instrument.strum = line.Number("strum", instrument.strum);
}

void Tune::ReadPart(const Line& line) {
	Part part;
	for (const std::string& word : line.words) {
		if (word == "|" || word == "%") part.emplace_back();
		else if (word == "off") part.clear();
		else if (part.empty()) throw std::runtime_error("bar line missing: " + line.kind);
		else part.back().push_back(word);
	}
	std::erase_if(part, [](auto& bar) { return bar.empty(); });
	m_sections[m_section][line.kind] = part;
}

// ---- Playing it

void Tune::Play(const std::string& onlyInstrument) {
	size_t bars = 0;
	for (const std::string& name : m_form) bars += Find(Find(m_sections, name), "harm").size();
	if (!bars) throw std::runtime_error("no form, or no bars in it");
	m_send.resize(size_t(bars * (60 / m_tempo * m_beats) * SampleRate));
	m_sound = {m_send, m_send};
	size_t firstBar = 0;
	for (const std::string& name : m_form) {
		Section& section = m_sections[name];
		const Part& harmony = section["harm"];
		for (auto& [player, part] : section) {
			if (player == "harm" || part.empty() || (!onlyInstrument.empty() && player != onlyInstrument)) continue;
			for (const Entry& entry : EntriesOf(part, firstBar, harmony.size()))
				PlayEntry(m_instruments[player], entry, harmony);
		}
		firstBar += harmony.size();
	}
	AddRoom(m_send, m_sound, m_room, m_echo, true);
	Soften(m_sound, m_softness, 0, true);
	Even(m_sound);
}

double Tune::Time(size_t bar, double place) const {
	double beats = place * m_beats, whole = std::floor(beats + 1e-6), part = beats - whole, middle = 0.5 + m_swing;
	double swung = part < 0.5 ? part * 2 * middle : middle + (part - 0.5) * 2 * (1 - middle);
	return (bar * m_beats + whole + swung) * (60 / m_tempo);
}

std::vector<Entry> Tune::EntriesOf(const Part& part, size_t firstBar, size_t bars) const {
	std::vector<Entry> entries;
	bool isHeld = false;
	for (size_t bar = 0; bar < bars; bar++) {
		const Words& words = part[bar % part.size()];
		for (size_t i = 0; i < words.size(); i++) {
			double place = double(i) / words.size(), next = double(i + 1) / words.size();
			double begin = Time(firstBar + bar, place), end = Time(firstBar + bar, next);
			if (words[i] != "-") isHeld = words[i] != ".";
			if (!isHeld) continue;
			if (words[i] == "-") entries.back().end = end;
			else entries.push_back({words[i], begin, end, bar, place});
		}
	}
	return entries;
}

// The first beat leads, each four bars swell and ebb, and nobody plays two notes alike.
void Tune::PlayEntry(const Instrument& instrument, const Entry& entry, const Part& harmony) {
	double strength = (entry.place == 0 ? 1.06 : 0.96) * (1 + 0.07 * std::sin(pi * (entry.bar % 4 + entry.place) / 4)) *
		(1 + 0.07 * RandomSwing());
	std::string word = entry.word;
	for (; word.ends_with('\'') || word.ends_with('`'); word.pop_back()) strength *= word.ends_with('`') ? 0.62 : 1.25;
	std::vector<double> pitches = Pitches(word, entry, harmony);
	double begin = entry.begin + instrument.human * RandomSwing();
	strength *= Amplitude(instrument.gain) / std::sqrt(double(pitches.size()));
	for (double pitch : pitches) {
		PlayNote(instrument, {.pitch = pitch, .length = entry.end - entry.begin, .strength = strength}, begin);
		if (pitches.size() > 1) begin += instrument.strum * (0.8 + 0.4 * RandomShare());
	}
}

std::vector<double> Tune::Pitches(const std::string& word, const Entry& entry, const Part& harmony) {
	if (word == "x") return {0};
	std::vector<double> pitches;
	if (!isdigit(word[0])) {
		for (const std::string& note : Split(word, '+')) pitches.push_back(ValueOf(note));
		return pitches;
	}
	const Words& chords = harmony[entry.bar];
	const std::vector<double>& chord = Find(m_chords, chords[size_t(entry.place * chords.size() + 1e-6)]);
	for (char digit : word) pitches.push_back(chord.at(std::min(size_t(digit - '1'), chord.size() - 1)));
	return pitches;
}

void Tune::PlayNote(const Instrument& instrument, const Note& note, double begin) {
	double angle = (instrument.pan + 1) * pi / 4, left = std::cos(angle), right = std::sin(angle);
	size_t length = m_send.size(), first = size_t((begin + length / SampleRate) * SampleRate); // it may begin early
	for (const Line& layer : instrument.layers) {
		Note own = note;
		if (layer.Has("own")) own.pitch = 0; // own=1: like the thump of a key, the same under every note
		Samples samples = PlayLine(layer, own);
		for (size_t i = 0; i < samples.size(); i++) {
			size_t at = (first + i) % length;
			m_sound[0][at] += float(samples[i] * left);
			m_sound[1][at] += float(samples[i] * right);
			m_send[at] += float(samples[i] * instrument.send);
		}
	}
}

void MakeTune(const std::filesystem::path& score, const std::filesystem::path& wav) {
	WriteWav(wav, Tune(score).Make());
}

void Balance(const std::filesystem::path& score, const std::string& instrument) {
	printf("%-10s %6.1f LU\n", instrument.c_str(), Tune(score).LoudnessOf(instrument));
}
