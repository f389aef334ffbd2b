#include "tools/sounds/lines.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <stdexcept>

// ---- Words

std::vector<std::string> Split(const std::string& text, char at) {
	std::vector<std::string> pieces;
	std::istringstream in(text);
	for (std::string piece; std::getline(in, piece, at);) pieces.push_back(piece);
	return pieces;
}

double ValueOf(const std::string& word) {
	static constexpr int semitones[] = {9, 11, 0, 2, 4, 5, 7}; // from C up to A, B, C ...
	bool isNote = word[0] >= 'A' && word[0] <= 'G';
	bool isSharp = isNote && word[1] == '#', isFlat = isNote && word[1] == 'b';
	const char* digits = word.c_str() + isNote + isSharp + isFlat;
	char* end;
	double number = std::strtod(digits, &end);
	if (end == digits || *end) throw std::runtime_error("\"" + word + "\" is neither a number nor a note");
	if (!isNote) return number;
	int semitone = semitones[word[0] - 'A'] + isSharp - isFlat;
	return 440 * std::pow(2, (semitone - 9) / 12.0 + number - 4);
}

double Curve::At(double time) const {
	if (time <= points[0].time) return points[0].value;
	auto next = std::ranges::find_if(points, [=](auto& point) { return time < point.time; });
	if (next == points.end()) return points.back().value;
	const Point& last = next[-1];
	double way = (time - last.time) / (next->time - last.time);
	if (isPitch) return last.value * std::pow(next->value / last.value, way);
	return last.value + (next->value - last.value) * (way * way * (3 - 2 * way));
}

// ---- Lines

Line::Line(const std::string& text) {
	std::istringstream in(text.substr(0, text.find("# ")));
	in >> kind;
	for (std::string word; in >> word;) {
		words.push_back(word);
		size_t equals = word.find('=');
		if (equals != std::string::npos) m_values[word.substr(0, equals)] = word.substr(equals + 1);
	}
}

const std::string& Line::Name() const {
	if (words.empty()) throw std::runtime_error(kind + " wants a name");
	return words[0];
}

void Line::Set(const Settings& settings) const {
	auto setting = settings.find(kind);
	if (setting == settings.end()) throw std::runtime_error("unknown word " + kind);
	auto& numbers = setting->second;
	if (words.size() < numbers.size()) throw std::runtime_error(kind + " wants more numbers");
	for (size_t i = 0; i < numbers.size(); i++) *numbers[i] = ValueOf(words[i]);
}

std::string Line::Text(const std::string& key, const std::string& otherwise) const {
	auto value = m_values.find(key);
	return value == m_values.end() ? otherwise : value->second;
}

double Line::Number(const std::string& key, double otherwise) const {
	return Has(key) ? ValueOf(m_values.at(key)) : otherwise;
}

std::vector<double> Line::Numbers(const std::string& key, const std::string& otherwise, size_t atLeast) const {
	std::vector<double> numbers;
	for (const std::string& word : Split(Text(key, otherwise), ',')) numbers.push_back(ValueOf(word));
	if (numbers.size() < atLeast) throw std::runtime_error(key + "= wants more numbers");
	return numbers;
}

Curve Line::Course(const std::string& key, const std::string& otherwise) const {
	Curve curve;
	for (const std::string& point : Split(Text(key, otherwise), '>')) {
		size_t at = point.find('@');
		double time = at == std::string::npos ? 0 : ValueOf(point.substr(at + 1));
		curve.points.push_back({time, ValueOf(point.substr(0, at))});
	}
	if (curve.points.empty()) throw std::runtime_error(key + "= wants a number");
	return curve;
}

Curve Line::Pitch(const std::string& key, const std::string& otherwise) const {
	Curve curve = Course(key, otherwise);
	curve.isPitch = true;
	return curve;
}

std::vector<Line> ReadLines(const std::filesystem::path& file) {
	std::ifstream in(file);
	if (!in) throw std::runtime_error("can't read " + file.string());
	std::vector<Line> lines;
	for (std::string text; std::getline(in, text);) {
		Line line(text);
		if (line.kind.empty() || line.kind[0] == '#') continue;
		if (line.kind != "include") {
			lines.push_back(line);
			continue;
		}
		std::vector<Line> included = ReadLines(file.parent_path() / line.Name());
		lines.insert(lines.end(), included.begin(), included.end());
	}
	return lines;
}
