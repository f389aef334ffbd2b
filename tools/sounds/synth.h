#pragma once

// What the synthesizer does, one file each: effects.cpp, music.cpp, measure.cpp.

#include <filesystem>
#include <string>

void MakeEffect(const std::filesystem::path& recipe, const std::filesystem::path& wav);
void MakeTune(const std::filesystem::path& score, const std::filesystem::path& wav);
void Balance(const std::filesystem::path& score, const std::string& instrument); // prints how loud it is alone
void Measure(const std::filesystem::path& wav);                                  // prints a line of figures
