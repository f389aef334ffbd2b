#pragma once

// A voice makes the sound of one note from a line of a recipe or score. Each has a file here: its class begins with
// what such a line may say, and VOICE(...), which ends the file, has the word that the line begins with. No list names
// it again.
//
// A line of any voice may say how loud its loudest sample is (a=.5), and what to leave out: lp=3000 all above so many
// Hz, hp=200 all below.

#include "tools/sounds/lines.h"
#include "tools/sounds/samples.h"
#include <memory>

// What is asked of a single note by a score, or by a line that sounds several times.
struct Note {
	double pitch = 0;    // Hz; 0: as the line says
	double interval = 1; // and then so many times as high
	double length = 0;   // seconds that it's held; 0: as the line says
	double strength = 1;
	double loop = 0; // the length of the loop that it belongs to
};

// What swings, written as "5,14": so often a second, so far.
struct Wave {
	double rate, extent;
	double At(double time) const { return std::sin(2 * pi * rate * time); }
	double Loudness(double time) const { return 1 - extent * (0.5 + 0.5 * At(time)); }
};

// How loud a note is as time goes by: env=ATTACK,HOLD,RELEASE in seconds, or a curve: amp=0>1@.01>0@.3.
class Envelope {
public:
	Envelope(const Line& line, const Note& note, const std::string& otherwise);
	double Length() const;
	double At(double time) const;

private:
	Curve m_curve; // none: attack, hold, release
	double m_attack = 0, m_hold = 0, m_release = 0;
};

class Voice {
public:
	Voice(const Line& line, const Note& note) : m_line(line), m_note(note) {}
	virtual ~Voice() = default;
	virtual Samples Play() = 0;

protected:
	double Transposed(const Curve& pitch) const; // how many times as high as written the note is
	double InLoop(double rate) const;            // the nearest that fits into the loop a whole number of times
	Wave ReadWave(const std::string& key) const;

	const Line& m_line;
	const Note& m_note;
	const bool m_isBed = m_line.Has("bed"); // bed=1: a tone or noise that goes on all through a loop
};

// The sum of sines of which the second is twice as fast as the first, the third three times ...
double Harmonics(double phase, const std::vector<double>& strengths, size_t count);

bool IsVoice(const Line& line);
Samples PlayLine(const Line& line, const Note& note);

using MakeVoice = std::unique_ptr<Voice> (*)(const Line&, const Note&);
bool AddVoice(const std::string& word, MakeVoice make);
#define VOICE(Class, word)                                                                                             \
	[[maybe_unused]] static const bool is##Class##Known =                                                              \
		AddVoice(word, [](const Line& line, const Note& note) -> std::unique_ptr<Voice> {                              \
			return std::make_unique<Class>(line, note);                                                                \
		});
