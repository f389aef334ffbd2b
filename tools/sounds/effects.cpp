#include "tools/sounds/finish.h"
#include "tools/sounds/measure.h"
#include "tools/sounds/synth.h"
#include "tools/sounds/voices/voice.h"
#include <algorithm>

// An effect is made from a recipe: settings, and lines for voices that sound together.
class Effect {
	double m_loop = 0;                  // seconds after which it begins anew; 0: it ends
	double m_length = 0;                // seconds that it lasts at the most; 0: as long as it's heard
	double m_loudness = -21;            // LUFS
	double m_room = 0.1, m_echo = 0.35; // how much of the room is heard, and for how many seconds
	double m_softness = 7500;           // Hz above which it gets fainter
	double m_warmth = 0.25;             // 0 to 1
	double m_take = 0;                  // another number throws other dice
	const Settings m_settings{{"loop", {&m_loop}}, {"len", {&m_length}}, {"loud", {&m_loudness}},
		{"room", {&m_room, &m_echo}}, {"soft", {&m_softness}}, {"warm", {&m_warmth}}, {"seed", {&m_take}}};

	std::vector<Line> m_lines; // for voices
	Channels m_sound = Channels(1);

public:
	explicit Effect(const std::filesystem::path& recipe) {
		for (const Line& line : ReadLines(recipe))
			if (IsVoice(line)) m_lines.push_back(line);
			else line.Set(m_settings);
		SeedRandom(recipe.stem().string(), m_take);
	}

	Channels Make() {
		m_sound[0].resize(size_t((IsLoop() ? m_loop : 12) * SampleRate));
		for (const Line& line : m_lines) AddLine(line);
		AddRoom(m_sound[0], m_sound, m_room * 0.5, m_echo, IsLoop());
		Soften(m_sound, m_softness, m_warmth, IsLoop());
		Brighten(m_sound[0], IsLoop());
		if (!IsLoop()) Cut();
		Level();
		return m_sound;
	}

private:
	bool IsLoop() const { return m_loop > 0; }
	void AddLine(const Line& line);
	void AddNote(const Samples& note, double begin);
	void Cut();
	void Level();
};

// The nearest C, D, E, G or A.
static double InScale(double frequency) {
	double semitone = 12 * std::log2(frequency / 440) + 9, nearest = 99; // above a C
	for (int octave = -5; octave < 6; octave++)
		for (int note : {0, 2, 4, 7, 9})
			if (std::abs(octave * 12 + note - semitone) < std::abs(nearest - semitone)) nearest = octave * 12 + note;
	return 440 * std::pow(2, (nearest - 9) / 12);
}

// Chance moves a pitch by up to so many semitones. What is tuned stays in the scale, whatever the dice say.
static double RandomInterval(const Line& line, double semitones) {
	double interval = std::pow(2, semitones * RandomSwing() / 12);
	if (line.kind != "strike" || line.Has("notes") || semitones < 1) return interval;
	double pitch = line.Pitch("f", "440").At(0);
	return InScale(pitch * interval) / pitch * (1 + 0.004 * RandomSwing());
}

// A line may sound several times: rep=8 times, or once for each of its notes=C4,E4,0,G4, of which 0 is a rest.
void Effect::AddLine(const Line& line) {
	std::vector<double> notes = line.Numbers("notes", "", 0);
	int count = int(line.Number("rep", notes.empty() ? 1 : double(notes.size())));
	double begin = line.Number("t", 0), interval = line.Number("every", 0.1); // seconds
	double hurry = line.Number("accel", 1), fading = line.Number("fall", 1);  // by which both change from note to note
	double randomTime = line.Number("jit", 0);                                // seconds
	double randomPitch = line.Number("fj", 0);                                // semitones
	double randomStrength = line.Number("aj", count > 1 ? 0.15 : 0);          // 0 to 1
	double strength = 1;
	for (int i = 0; i < count; i++) {
		Note note{.loop = m_loop};
		note.interval = RandomInterval(line, randomPitch);
		note.strength = strength * (1 - randomStrength * RandomShare());
		if (!notes.empty()) note.pitch = notes[i % notes.size()];
		if (notes.empty() || note.pitch > 0) {
			Samples samples = PlayLine(line, note);
			AddNote(samples, begin + (i ? randomTime * RandomSwing() : 0));
		}
		begin += interval;
		interval *= hurry;
		strength *= fading;
	}
}

void Effect::AddNote(const Samples& note, double begin) {
	Samples& sound = m_sound[0];
	size_t first = size_t(std::max(0.0, begin) * SampleRate);
	for (size_t i = 0; i < note.size(); i++)
		if (IsLoop() || first + i < sound.size()) sound[(first + i) % sound.size()] += note[i];
}

// It starts when it's heard, and ends once it has faded away.
void Effect::Cut() {
	Samples& sound = m_sound[0];
	double peak = Peak(sound);
	auto isAbove = [=](double part) { return [=](float sample) { return std::abs(sample) >= peak * part; }; };
	auto end = std::find_if(sound.rbegin(), sound.rend(), isAbove(0.0022)).base();
	long longest = long(m_length * SampleRate);
	if (longest > 0 && end - sound.begin() > longest) end = sound.begin() + longest;
	auto begin = std::find_if(sound.begin(), end, isAbove(0.004)), heard = std::find_if(begin, end, isAbove(0.1));
	begin = heard - std::min(heard - begin, long(0.012 * SampleRate));
	long rise = heard - begin > long(0.006 * SampleRate) ? 200 : 24;
	sound = Samples(begin, end);
	long length = long(sound.size()), fall = std::min(length / 3, long(0.03 * SampleRate));
	for (long i = 0; i < fall; i++) sound[length - 1 - i] *= float(Rise(double(i) / fall));
	for (long i = 0; i < std::min(rise, length); i++) sound[i] *= float(i) / float(rise);
}

void Effect::Level() {
	constexpr double highest = -9, mostLimited = 5; // dB
	double gain = m_loudness - Loudness(m_sound, 0.2);
	Amplify(m_sound, std::min(gain, highest + mostLimited - Decibels(Peak(m_sound[0]))));
	Limit(m_sound, highest, IsLoop());
}

void MakeEffect(const std::filesystem::path& recipe, const std::filesystem::path& wav) {
	WriteWav(wav, Effect(recipe).Make());
}
