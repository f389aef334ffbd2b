#pragma once

#include "engine/draw.h"

namespace Kestrane {

// Paints with a brush of pixels on the picture that a sprite renderer shows. Files are its owner's business.
class CanvasDrawing {
public:
	struct InitOptions {
		Ref<SpriteRenderer> Canvas;
		TexturePtr OriginTexture; // gives the canvas its size
		Vector2Int SizeOffset;    // and so many pixels more
		Vector2Int BrushSize;
	};
	struct PaintedEv {
		Vector2Int Pos; // the middle of the stamp, not the pixel's own place
		Color32 Color;
	};
	using GetBrushPixels = std::function<std::vector<Color32>(Vector2Int center)>; // row by row from the bottom
	using GetFinalColor =
		std::function<Color32(Color32 brush, int alpha)>; // alpha: brush and canvas together, up to 255

	explicit CanvasDrawing(InitOptions options) : _options(std::move(options)) {}
	const InitOptions& GetOptions() const { return _options; }
	CanvasDrawing& Init(const std::string& textureName);
	void Clear();

	// At world positions; false when none of them lies on the canvas.
	bool Paint(const std::vector<Vector2>& positions, const GetBrushPixels& getBrushPixels,
		const GetFinalColor& getFinalColor);

	std::function<void(const PaintedEv&)> OnPainted; // told of every pixel

private:
	struct PaintQueue {
		Vector2Int Pos;
		std::vector<Color32> BrushPixels;
	};
	bool QueuePaintPos(Vector2 worldPos, const GetBrushPixels& getBrushPixels, std::vector<PaintQueue>& queue) const;
	void Stamp(Texture& t, const std::vector<PaintQueue>& queue, const GetFinalColor& getFinalColor) const;

	InitOptions _options;
	TexturePtr _paintTexture;
};

} // namespace Kestrane
