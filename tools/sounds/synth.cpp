// Makes sounds from text: an effect from its recipe in effects/, a tune from its score in music/. tools/make_sound.sh
// builds and calls it. What else it does:
//
//	synth balance music/map.txt marimba bass    how loud each instrument is alone
//	synth measure pop.wav map.wav               a line of figures for each clip
//
// What one may write is told where it's read:
//
//	lines.h        how lines, notes and curves are written
//	effects.cpp    the settings of a recipe, and what makes one line sound several times
//	music.cpp      what a score consists of
//	voices/        what sounds: strike, tone, cry, noise and drops, a file each. All know the words in voice.h
//
// A new effect begins as a copy of its nearest relation. What is tuned has the notes C, D, E, G and A only, so that any
// two sounds agree.

#include "tools/sounds/synth.h"
#include <iostream>

int main(int count, char** arguments) try {
	std::string command = count > 1 ? arguments[1] : "";
	if (command == "sound" && count == 4) MakeEffect(arguments[2], arguments[3]);
	else if (command == "music" && count == 4) MakeTune(arguments[2], arguments[3]);
	else if (command == "balance" && count > 3)
		for (int i = 3; i < count; i++) Balance(arguments[2], arguments[i]);
	else if (command == "measure" && count > 2)
		for (int i = 2; i < count; i++) Measure(arguments[i]);
	else {
		std::cerr << "synth sound RECIPE OUT.wav | music SCORE OUT.wav | balance SCORE INST... | measure WAV...\n";
		return 2;
	}
	return 0;
} catch (const std::exception& error) {
	std::cerr << (count > 2 ? arguments[2] : "") << ": " << error.what() << "\n";
	return 1;
}
