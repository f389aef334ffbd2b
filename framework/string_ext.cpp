/*
 * Compares, splits, joins and filters UTF-8 texts held as plain bytes. The small byte tests at the
 * top decide what counts as a digit, space or letter for everything below. Functions that count or
 * move characters first go through Characters, which keeps the bytes of each one together, and
 * join the pieces again with Concat or Flatten. The filters run through Only, one byte at a time.
 */
#include "framework/string_ext.h"
#include "engine/clock.h"
#include "framework/list_ext.h"
#include <algorithm>
#include <cstdio>

namespace Kestrane {

namespace StringExt {

// Whatever the system's language is.
static bool IsDigit(char c) { return c >= '0' && c <= '9'; }
// The range from tab to carriage return also takes in line feed, vertical tab and form feed.
static bool IsSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
static bool IsPlainLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
// In UTF-8 every byte of a character beyond ASCII has the top bit set, so all bytes of an "é"
// count as letters and the character stays in one piece.
static bool IsLetter(char c) { return IsPlainLetter(c) || (c & 0x80); }
// In ASCII the two cases lie 32 apart: 'A' is 65, 'a' is 97. Other bytes pass unchanged, which
// keeps UTF-8 intact.
static char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }
static char Upper(char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; }

static std::string Trim(const std::string& str) {
	auto begin = std::ranges::find_if_not(str, IsSpace);
	// The search from the back stops at begin, so a text of nothing but spaces gives an empty one.
	auto end = std::find_if_not(str.rbegin(), std::make_reverse_iterator(begin), IsSpace).base();
	return {begin, end};
}

static std::vector<std::string> Split(const std::string& str, char separator) {
	// Begins with one empty part, so there is always one more part than separators: "a,,b" gives
	// "a", "" and "b", and an empty text gives one empty part.
	std::vector<std::string> parts(1);
	for (char c : str)
		if (c == separator) parts.emplace_back();
		else parts.back() += c;
	return parts;
}

// An empty pattern passes Contain, StartsWith and EndsWith for any id, but Match only for an empty
// one.
bool Matches(const std::string& lhs, const std::string& rhs, ComparisonType type) {
	switch (type) {
	case ComparisonType::Match: return IsEqual(lhs, rhs);
	case ComparisonType::Contain: return lhs.find(rhs) != std::string::npos;
	case ComparisonType::StartsWith: return lhs.starts_with(rhs);
	case ComparisonType::EndsWith: return lhs.ends_with(rhs);
	case ComparisonType::NotEqual: return lhs != rhs;
	}
	return false;
}

bool IsEqual(const std::string& lhs, const std::string& rhs) { return std::ranges::equal(lhs, rhs, {}, Lower, Lower); }

bool Contains(const std::string& str, const std::string& word) {
	return ToLower(str).find(ToLower(word)) != std::string::npos;
}

std::string ToLower(std::string str) {
	std::ranges::transform(str, str.begin(), Lower);
	return str;
}

// Spaces inside the text stay: " Ab C " becomes "ab c".
std::string Standardize(const std::string& str) { return ToLower(Trim(str)); }
bool CompareStandard(const std::string& str, const std::string& other) {
	return Standardize(str) == Standardize(other);
}
bool EqualsMulti(const std::string& str, const std::vector<std::string>& other) {
	return std::ranges::any_of(other, [&](auto& text) { return CompareStandard(str, text); });
}

std::string ToUnderscore(std::string str) {
	std::ranges::replace(str, ' ', '_');
	return str;
}

std::string ToUnderscoreLower(const std::string& str) { return ToLower(ToUnderscore(str)); }

// "red_fox" with '_' and " " becomes "Red Fox". Only the first byte of a part changes, and empty
// parts are skipped, as they have none.
std::string Capitalize(const std::string& str, char separator, const std::string& replaceWith) {
	std::vector<std::string> parts = Split(str, separator);
	for (std::string& part : parts)
		if (!part.empty()) part[0] = Upper(part[0]);
	return Flatten(parts, replaceWith);
}

std::string Concat(const std::vector<std::string>& str) { return Flatten(str, ""); }

std::string Flatten(const std::vector<std::string>& strs, const std::string& separator) {
	std::string whole;
	for (size_t i = 0; i < strs.size(); i++) whole += (i ? separator : "") + strs[i];
	return whole;
}

// A byte of the form 10xxxxxx continues the character before it: in "aé", the bytes 61 c3 a9, a9
// joins c3. One at the very start has nothing to join and gets an entry of its own.
std::vector<std::string> Characters(const std::string& str) {
	std::vector<std::string> characters;
	for (char c : str)
		if ((c & 0xc0) == 0x80 && !characters.empty()) characters.back() += c;
		else characters.emplace_back(1, c);
	return characters;
}

std::string Ellipsis(const std::string& str, int maxLength) {
	std::vector<std::string> characters = Characters(str);
	if (str.empty() || int(characters.size()) < maxLength) return str;
	// A negative length would turn into a huge size here, hence the max. "abcdef" with 4 becomes
	// "abcd...".
	characters.resize(std::max(maxLength, 0));
	return Concat(characters) + "...";
}

// charToReplace is a set of single bytes, not a word, so it should hold ASCII only: "a-b/c" with
// "-/" and '_' becomes "a_b_c".
std::string ReplaceAll(std::string str, const std::string& charToReplace, char replaceWith) {
	for (char c : charToReplace) std::ranges::replace(str, c, replaceWith);
	return str;
}

std::string Shuffle(const std::string& str) {
	std::vector<std::string> characters = Characters(str);
	ListExt::Shuffle(characters);
	return Concat(characters);
}

// The parts keep their places; only the characters within each are mixed.
std::string SplitAndShuffle(const std::string& str, char separator) {
	return Flatten(ListExt::Map(Split(str, separator), Shuffle), std::string(1, separator));
}

std::string ReplaceRandom(const std::string& str, int count, char with) {
	std::vector<std::string> characters = Characters(str);
	// The positions count characters, so one of several bytes is replaced whole.
	for (int at : MathExtensions::GetUniqueRandomValue(0, int(characters.size()), count)) characters[at] = with;
	return Concat(characters);
}

char GetRandomLetter() { return char('a' + RandomInt(0, 26)); }

std::string GetRandomString(int strLength) {
	std::string letters;
	for (int i = 0; i < strLength; i++) letters += Upper(GetRandomLetter());
	return letters;
}

std::string Last(const std::string& str) { return ListExt::Last(Characters(str)); }
// Without a separator, find gives npos and substr returns the whole text.
std::string FirstSplit(const std::string& str, char separator) { return str.substr(0, str.find(separator)); }
// Here npos + 1 wraps to 0, so a text without the separator also comes back whole.
std::string LastSplit(const std::string& str, char separator) { return str.substr(str.rfind(separator) + 1); }
bool EndsWithMulti(const std::string& str, const std::vector<std::string>& candidates) {
	return std::ranges::any_of(candidates, [&](auto& candidate) { return str.ends_with(candidate); });
}

std::vector<std::string> SplitBetweenTextAndNumber(const std::string& str) {
	std::vector<std::string> parts(1);
	for (char c : str) {
		// Splits wherever letters and non-letters meet. Digits, spaces and signs are one kind, so
		// "ab 12" gives "ab" and " 12".
		if (!parts.back().empty() && IsLetter(parts.back().back()) != IsLetter(c)) parts.emplace_back();
		parts.back() += c;
	}
	return parts;
}

int CountChar(const std::string& str, char ch) { return int(std::ranges::count(str, ch)); }

static std::string Only(const std::string& str, auto&& isKept) {
	std::string kept;
	std::ranges::copy_if(str, std::back_inserter(kept), isKept);
	return kept;
}

// All digits are joined into one number and a minus sign is lost, so "-5" gives 5 and -1 can only
// mean none. More digits than an int can hold make stoi throw.
int ExtractNumbers(const std::string& str) {
	std::string digits = Only(str, IsDigit);
	return digits.empty() ? -1 : std::stoi(digits);
}

bool ContainsDigit(const std::string& str) { return std::ranges::any_of(str, IsDigit); }
std::string RemoveDigit(const std::string& str) {
	// Trims only if there was a digit: "Level 12" becomes "Level", but " ab " keeps its spaces.
	return ContainsDigit(str) ? Trim(Only(str, [](char c) { return !IsDigit(c); })) : str;
}
std::string RemoveNonLetters(const std::string& str) {
	return Trim(Only(str, [](char c) { return IsLetter(c) || IsSpace(c); }));
}
std::string RemoveNumbersAndSpecialCharacters(const std::string& str) { return Only(str, IsPlainLetter); }
bool HasSpecialChar(const std::string& str, char specialCharException) {
	// A space counts as special too, unless it is the exception.
	return std::ranges::any_of(str, [=](char c) { return !IsLetter(c) && !IsDigit(c) && c != specialCharException; });
}
bool IsLetterOnly(const std::string& str) { return std::ranges::all_of(str, IsDigit); }
bool IsDigitOnly(const std::string& str) { return std::ranges::all_of(str, IsLetter); }

std::string GetDateTimeString() {
	// 86400 seconds make a day. 61509 seconds into it give 17 hours, 5 minutes and 9 seconds.
	int second = int(UtcSeconds() % 86400);
	char text[16];
	std::snprintf(text, sizeof text, "%02d:%02d:%02d", second / 3600, second / 60 % 60, second % 60);
	return text;
}

} // namespace StringExt

char CharExtensions::IntToAlphabet(int number) {
	if (number < 1 || number > 26) throw std::out_of_range("Number must be between 1 and 26.");
	// 'A' is 65 in ASCII, so 1 maps to it.
	return char(number + 64);
}

} // namespace Kestrane
