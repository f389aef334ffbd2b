/*
 * Stamps brush pixels on a texture that a sprite renderer shows. Init has to come before Clear and
 * Paint, since it makes the texture and gives it to the renderer. Paint first turns the world
 * positions into pixels and gathers their brushes, then writes all stamps and calls Apply once.
 */
#include "framework/canvas_drawing.h"
#include "framework/renderer_ext.h"
#include <cassert>

namespace Kestrane {

CanvasDrawing& CanvasDrawing::Init(const std::string& textureName) {
	Vector2Int more = _options.SizeOffset;
	_paintTexture =
		std::make_shared<Texture>(_options.OriginTexture->width + more.x, _options.OriginTexture->height + more.y);
	_paintTexture->name = textureName;
	Clear();
	_options.Canvas->sprite = ToSprite(_paintTexture);
	return *this;
}

void CanvasDrawing::Clear() {
	std::ranges::fill(_paintTexture->pixels, Color32{0, 0, 0, 0});
	_paintTexture->Apply();
}

bool CanvasDrawing::Paint(
	const std::vector<Vector2>& positions, const GetBrushPixels& getBrushPixels, const GetFinalColor& getFinalColor) {
	std::vector<PaintQueue> queue;
	for (Vector2 position : positions) QueuePaintPos(position, getBrushPixels, queue);
	if (!queue.empty()) Stamp(*_options.Canvas->sprite->texture, queue, getFinalColor);
	return !queue.empty();
}

bool CanvasDrawing::QueuePaintPos(
	Vector2 worldPos, const GetBrushPixels& getBrushPixels, std::vector<PaintQueue>& queue) const {
	const SpriteRenderer& canvas = *_options.Canvas;
	if (!SpriteRendererExtensions::Contains(canvas, worldPos)) return false;
	Bounds bounds = canvas.WorldBounds();
	Vector2 share = worldPos - bounds.Min().XY();
	const Texture& texture = *canvas.sprite->texture;
	// A quarter of the way across a texture 200 pixels wide gives 50. A share of exactly 1 would
	// give 200, one past the last pixel, which the range test in Stamp drops.
	Vector2Int pixel{int(share.x / bounds.size.x * texture.width), int(share.y / bounds.size.y * texture.height)};
	queue.push_back({pixel, getBrushPixels(pixel)});
	return true;
}

void CanvasDrawing::Stamp(Texture& t, const std::vector<PaintQueue>& queue, const GetFinalColor& getFinalColor) const {
	auto [width, height] = _options.BrushSize;
	for (const PaintQueue& stamp : queue) {
		assert(int(stamp.BrushPixels.size()) >= width * height);
		const Color32* brush = stamp.BrushPixels.data();
		for (int row = 0; row < height; row++) {
			// The brush pointer moves in the loop's head, so it keeps step also when a pixel is
			// skipped.
			for (int column = 0; column < width; column++, brush++) {
				// A width of 5 covers -2 to +2 around the middle, a width of 4 covers -2 to +1.
				int x = stamp.Pos.x - width / 2 + column, y = stamp.Pos.y - height / 2 + row;
				if (x < 0 || y < 0 || x >= t.width || y >= t.height || brush->a == 0) continue;
				Color32& pixel = t.pixels[size_t(y) * t.width + x];
				// Alphas add up as int and stop at 255: 100 on 200 gives 255. Where stamps
				// overlap, the later one builds on the earlier.
				pixel = getFinalColor(*brush, std::min(brush->a + pixel.a, 255));
				if (OnPainted) OnPainted({stamp.Pos, pixel});
			}
		}
	}
	t.Apply();
}

} // namespace Kestrane
