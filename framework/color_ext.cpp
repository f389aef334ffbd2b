/*
 * Converts colours between hex texts, bytes and floats, and textures between PNG data and files.
 * ParseColor reads hex and gives nothing for bad input; HexToColor builds on it, reports the
 * problem and falls back to a default. TextureExists and SaveTexture use the shared file
 * functions, while ToTexture2D opens its path directly.
 */
#include "framework/color_ext.h"
#include "engine/files.h"
#include "engine/log.h"
#include <cassert>
#include <charconv>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace Kestrane::ColorExt {

std::string ColorToHex(Color32 color) {
	char text[9];
	std::snprintf(text, sizeof text, "%02X%02X%02X%02X", color.r, color.g, color.b, color.a);
	return text;
}

static std::string Without(std::string text, const std::string& part) {
	// Each search starts anew, so a part that only a cut brings together goes too: "00xx" without
	// "0x" ends up empty. The part must not be empty, or the loop would never end.
	for (size_t at; (at = text.find(part)) != std::string::npos;) text.erase(at, part.size());
	return text;
}

static bool ReadByte(const std::string& digits, size_t at, uint8_t& byte) {
	if (at + 2 > digits.size()) return false;
	const char* end = digits.data() + at + 2;
	// Parsing stops at the first character that is no hex digit, so "4G" ends one short and fails.
	return std::from_chars(end - 2, end, byte, 16).ptr == end;
}

std::optional<Color> ParseColor(const std::string& hex) {
	std::string digits = Without(Without(hex, "0x"), "#");
	Color32 color;
	bool isColor = ReadByte(digits, 0, color.r) && ReadByte(digits, 2, color.g) && ReadByte(digits, 4, color.b);
	// Alpha is read only from exactly eight digits; otherwise the one that Color32 starts with
	// stays.
	if (isColor && digits.size() == 8) isColor = ReadByte(digits, 6, color.a);
	return isColor ? std::optional(ToColor(color)) : std::nullopt;
}

Color HexToColor(const std::string& hex) {
	if (auto color = ParseColor(hex)) return *color;
	ReportProblem("no colour: \"" + hex + "\""); // most come from save files, which may be damaged
	return {};
}

std::string ColorWithNewAlpha(const std::string& hex, float alpha) {
	return ColorToHex(SetAlpha(HexToColor(hex), alpha));
}

Color WithChannels(Color c, std::span<const float> rgba) {
	// These point into the parameter, which is a copy, so the caller's colour doesn't change.
	float* const channels[] = {&c.r, &c.g, &c.b, &c.a};
	if (rgba.size() > 4) throw std::out_of_range("a colour has four channels");
	for (size_t i = 0; i < rgba.size(); i++) *channels[i] = rgba[i];
	return c;
}

Color32 ByteArrayToColor(std::span<const uint8_t> colorByte) {
	// With NDEBUG the check is gone, so the caller must bring four bytes; further ones are
	// ignored.
	assert(colorByte.size() >= 4);
	return {colorByte[0], colorByte[1], colorByte[2], colorByte[3]};
}

} // namespace Kestrane::ColorExt

namespace Kestrane::TextureExt {

bool TextureExists(const std::string& filename, TexturePtr& t) {
	auto content = ReadFile(filename);
	// Overwrites t on failure too, so what it held before is lost.
	t = content ? Texture::FromPng(*content) : nullptr;
	return t != nullptr;
}

TexturePtr ToTexture2D(const std::string& filePath) {
	std::ifstream file(filePath, std::ios::binary);
	return Texture::FromPng({std::istreambuf_iterator<char>(file), {}});
}

bool SaveTexture(const Texture& t, const std::string& filename) { return WriteFile(filename, t.ToPng()); }

SpritePtr ToSprite(const std::string& filePath) {
	TexturePtr texture = ToTexture2D(filePath);
	return texture ? ToSprite(texture) : nullptr;
}

} // namespace Kestrane::TextureExt
