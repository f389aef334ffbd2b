#pragma once

// Texts are UTF-8. Case is that of A to Z, and every character beyond ASCII counts as a letter.

#include <span>
#include <string>
#include <vector>

namespace Kestrane {

// How an id (left) is compared with an authored pattern (right). All but Match regard case.
enum class ComparisonType { Match, Contain, StartsWith, EndsWith, NotEqual };
inline std::span<const char* const> NamesOf(ComparisonType) {
	static const char* const names[] = {"Match", "Contain", "StartsWith", "EndsWith", "NotEqual"};
	return names;
}

namespace StringExt {

bool Matches(const std::string& lhs, const std::string& rhs, ComparisonType type);
bool IsEqual(const std::string& lhs, const std::string& rhs);   // ignoring case
bool Contains(const std::string& str, const std::string& word); // ignoring case
inline bool IsEmpty(const std::string& str) { return str.empty(); }
std::string ToLower(std::string str);
std::string Standardize(const std::string& str); // trimmed and in lower case
bool CompareStandard(const std::string& str, const std::string& other);
bool EqualsMulti(const std::string& str, const std::vector<std::string>& other);

std::string ToUnderscore(std::string str);
std::string ToUnderscoreLower(const std::string& str);
std::string Capitalize(const std::string& str, char separator, const std::string& replaceWith);
std::string Concat(const std::vector<std::string>& str);
std::string Flatten(const std::vector<std::string>& strs, const std::string& separator);
std::vector<std::string> Characters(const std::string& str); // a text each
std::string Ellipsis(const std::string& str, int maxLength); // "..." after as many characters
std::string ReplaceAll(std::string str, const std::string& charToReplace, char replaceWith);

std::string Shuffle(const std::string& str);
std::string SplitAndShuffle(const std::string& str, char separator);
std::string ReplaceRandom(const std::string& str, int count, char with);
char GetRandomLetter();
std::string GetRandomString(int strLength);

std::string Last(const std::string& str); // the last character
std::string FirstSplit(const std::string& str, char separator);
std::string LastSplit(const std::string& str, char separator);
bool EndsWithMulti(const std::string& str, const std::vector<std::string>& candidates);
std::vector<std::string> SplitBetweenTextAndNumber(const std::string& str); // "ab12c": "ab", "12", "c"

int CountChar(const std::string& str, char ch);
int ExtractNumbers(const std::string& str); // "a1b2": 12; -1 without any
bool ContainsDigit(const std::string& str);
std::string RemoveDigit(const std::string& str);
std::string RemoveNonLetters(const std::string& str);
std::string RemoveNumbersAndSpecialCharacters(const std::string& str);
bool HasSpecialChar(const std::string& str, char specialCharException);
bool IsLetterOnly(const std::string& str); // beware: true for digits ...
bool IsDigitOnly(const std::string& str);  // ... and this one for letters
std::string GetDateTimeString();           // the universal time, "17:05:09"

} // namespace StringExt

namespace CharExtensions {

char IntToAlphabet(int number); // 1 to 26: 'A' to 'Z'

}

} // namespace Kestrane
