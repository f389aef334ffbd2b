#pragma once

// Pictures: textures with pixel access, sprites cut from them, and how they are painted.

#include "engine/fields.h"
#include "engine/picture_file.h"
#include <cstdint>

// Rows from the bottom up, four bytes a pixel (r, g, b, a), not premultiplied.
struct Texture {
	Texture(int width, int height);
	int width, height;
	std::string name;
	std::vector<Color32> pixels;
	void Apply() { changed = true; } // shows the pixels; one upload however many changed

	static std::shared_ptr<Texture> FromPng(const std::string& bytes); // PNG or JPEG; none when unreadable
	std::string ToPng() const;

	bool changed = true;
	std::shared_ptr<void> gpu; // the drawing's own
};
using TexturePtr = std::shared_ptr<Texture>;

// A part of a drawn picture, which is read when it comes into view.
struct Piece {
	Vector2 from, to; // lower left and upper right corner, in world units around the picture's middle
	int x, y, w, h;   // in pixels of the picture, from the upper left
	bool isHalf;      // its pixels are kept at half the size
	uint64_t begin;   // in the files of pictures; this also tells pieces apart
	size_t bytes;
};

struct Sprite {
	std::string name;  // the last part of its path
	std::string path;  // as in data/, empty for one made while playing
	Vector2 size;      // world units, of the whole picture; its middle is the pivot
	Vector2 pixelSize; // in picture units (60 a world unit), or texture pixels
	float pixelsPerUnit = 60;
	Rect visible;              // the part that has pixels, in world units around the middle
	TexturePtr texture;        // of one made while playing
	std::vector<Piece> pieces; // of a drawn one
	std::vector<Cover> cover;  // the same, by squares; empty: not known

	Cover CoverAt(Vector2 point) const; // in world units around the middle
};

SpritePtr ToSprite(TexturePtr texture); // the whole of it, 100 pixels a unit
// Its pixels, to read. A drawn picture's are copied, and must have come: browser/pack.js lists those for a page.
TexturePtr ToTexture(const Sprite& sprite);

// As it's kept, with a margin (engine/picture_file.h). Transparent when it can't be read. Four bytes a pixel: red,
// green, blue, alpha; premultiplied, rows from the top down.
std::vector<uint32_t> ReadPiece(const Piece& piece);
bool IsHere(const Piece& piece); // on a page it may be on its way

struct Material {
	enum Kind { Default, WaterSurface, DeepWater, Silhouette };
	Kind kind = Default; // a silhouette is all in the renderer's own colour
	Color color;         // "_Color"
	Vector3 point;       // "_WaveWorldPosition": WaterSurface tints what lies below it
	std::string path;
	float ground = -1e30f; // what reaches down to it fades away in the water
	MaterialPtr Clone() const { return std::make_shared<Material>(*this); }
};

inline std::span<const char* const> NamesOf(Material::Kind) {
	static const char* const names[] = {"Default", "WaterSurface", "DeepWater", "Silhouette"};
	return names;
}
