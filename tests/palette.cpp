#include "engine/resources.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <string>

#include <doctest/doctest.h>

namespace fs = std::filesystem;

namespace {

const fs::path data = GameFolder() + "data";

std::string Read(const fs::path& file) {
	std::ifstream in(file);
	return {std::istreambuf_iterator<char>(in), {}};
}

std::set<std::string> Palette() {
	std::string text = Read(data / "palette.txt");
	std::set<std::string> colours{"none", "#fff"}; // white is for highlights
	for (size_t at = text.find('#'); at != text.npos; at = text.find('#', at + 1))
		if (text.find_first_not_of("0123456789abcdef", at + 1) >= at + 7) colours.insert(text.substr(at, 7));
	return colours;
}

bool IsStray(const std::string& attribute, const std::string& value, const std::set<std::string>& palette) {
	static const std::set<std::string> paints{"fill", "stroke", "stop-color", "flood-color", "lighting-color", "color"};
	if (attribute == "style") return true; // colours stand in attributes, where they are checked
	return paints.count(attribute) && !palette.count(value) && value.rfind("url(#", 0) != 0;
}

std::set<std::string> StrayColours(const std::string& svg, const std::set<std::string>& palette) {
	std::set<std::string> strays;
	if (svg.find("<style") != svg.npos) strays.insert("<style>");
	for (size_t equals = svg.find('='); equals != svg.npos; equals = svg.find('=', equals + 1)) {
		size_t begin = svg.find_last_of(" \t\n\"'", equals) + 1;
		char quote = svg[equals + 1];
		size_t end = svg.find(quote, equals + 2);
		if ((quote != '"' && quote != '\'') || end == svg.npos) continue;
		std::string attribute = svg.substr(begin, equals - begin), value = svg.substr(equals + 2, end - equals - 2);
		if (IsStray(attribute, value, palette)) strays.insert(attribute + "=" + value);
		equals = end;
	}
	return strays;
}

} // namespace

TEST_CASE("every picture keeps to the palette") {
	const std::set<std::string> palette = Palette();
	REQUIRE(palette.size() > 48);
	CHECK(StrayColours("<g fill=\"#f25c4b\" stroke='none'><path fill=\"url(#a)\" d=\"\"/></g>", palette).empty());
	CHECK(StrayColours("<g fill='#123456'><stop\nstop-color=\"red\"/><a style='fill:#fff'/></g>", palette).size() == 3);

	int pictures = 0;
	for (const auto& entry : fs::recursive_directory_iterator(data)) {
		if (entry.path().extension() != ".svg") continue;
		if (entry.path().filename().string().starts_with("palette-")) continue; // to pick colours from
		pictures++;
		for (const std::string& stray : StrayColours(Read(entry.path()), palette))
			FAIL_CHECK(fs::relative(entry.path(), data).string() << ": " << stray);
	}
	CHECK(pictures > 0);
}
