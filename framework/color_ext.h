#pragma once

// Colours as texts, bytes and numbers, and textures from and to files.

#include "engine/sprite.h"
#include <array>
#include <optional>

namespace Kestrane::ColorExt {

std::string ColorToHex(Color32 color); // "FF0080FF"
inline std::string ColorToHex(Color color) { return ColorToHex(ToColor32(color)); }
std::optional<Color> ParseColor(const std::string& hex); // with or without "#" or "0x", and alpha
Color HexToColor(const std::string& hex);                // white, and a problem, for what is no colour
std::string ColorWithNewAlpha(const std::string& hex, float alpha);

inline std::vector<float> ToFloats(Color c) { return {c.r, c.g, c.b, c.a}; }
Color WithChannels(Color c, std::span<const float> rgba); // as many as given, the others kept
inline Color SetAlpha(Color c, float a) { return {c.r, c.g, c.b, a}; }
inline std::array<uint8_t, 4> ColorToByteArray(Color32 c) { return {c.r, c.g, c.b, c.a}; }
Color32 ByteArrayToColor(std::span<const uint8_t> colorByte);
inline bool IsTransparent(Color32 c) { return c.a == 0; }
inline Color32 WithAlpha(Color32 c, uint8_t a) { return {c.r, c.g, c.b, a}; }

} // namespace Kestrane::ColorExt

// Names are relative to the folder of the save files, and never lead out of it.
namespace Kestrane::TextureExt {

bool TextureExists(const std::string& filename, TexturePtr& t); // false for a file that holds no picture, too
TexturePtr ToTexture2D(const std::string& filePath);            // a full path; none when it holds no picture
bool SaveTexture(const Texture& t, const std::string& filename);
using ::ToSprite; // of the whole texture
SpritePtr ToSprite(const std::string& filePath);

} // namespace Kestrane::TextureExt
