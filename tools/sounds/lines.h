#pragma once

// What recipes and scores are written in: lines of words. The first says what the line is about, and others may be
// KEY=VALUE. A note stands for its frequency: F#3 is 185. So a comment begins with "# ", with a blank.

#include <filesystem>
#include <map>
#include <string>
#include <vector>

// What changes as time goes by: "400>900@0.1>C5@0.25" begins at 400, is at 900 after 0.1 s and at C5 after 0.25 s.
struct Curve {
	struct Point {
		double time, value;
	};
	std::vector<Point> points;
	bool isPitch = false; // it glides evenly to the ear
	double At(double time) const;
};

using Settings = std::map<std::string, std::vector<double*>>; // by first word: what the numbers behind it set

struct Line {
	std::string kind;               // its first word
	std::vector<std::string> words; // all others

	explicit Line(const std::string& text);
	const std::string& Name() const; // the word after the first
	void Set(const Settings& settings) const;

	// The value behind KEY=, or what holds if the line doesn't have it
	bool Has(const std::string& key) const { return m_values.contains(key); }
	std::string Text(const std::string& key, const std::string& otherwise) const;
	double Number(const std::string& key, double otherwise) const;
	std::vector<double> Numbers(const std::string& key, const std::string& otherwise, size_t atLeast = 1) const;
	Curve Course(const std::string& key, const std::string& otherwise) const;
	Curve Pitch(const std::string& key, const std::string& otherwise) const; // a course from note to note

private:
	std::map<std::string, std::string> m_values;
};

std::vector<Line> ReadLines(const std::filesystem::path& file); // and those of the files that it includes
std::vector<std::string> Split(const std::string& text, char at);
double ValueOf(const std::string& word); // a number, or a note's frequency
