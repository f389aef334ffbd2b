#include "engine/sprite.h"
#include <bit>
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

Texture::Texture(int width, int height)
	: width(std::max(width, 1)), height(std::max(height, 1)), pixels(size_t(this->width) * this->height) {}

TexturePtr Texture::FromPng(const std::string& bytes) {
	int width, height, channels;
	auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
	std::unique_ptr<stbi_uc, void (*)(void*)> read(
		stbi_load_from_memory(data, int(bytes.size()), &width, &height, &channels, 4), stbi_image_free);
	if (!read) return nullptr;
	auto texture = std::make_shared<Texture>(width, height);
	auto* rows = reinterpret_cast<const Color32*>(read.get());
	for (int y = 0; y < height; y++)
		std::copy_n(rows + size_t(height - 1 - y) * width, width, texture->pixels.begin() + size_t(y) * width);
	return texture;
}

std::string Texture::ToPng() const {
	std::vector<Color32> rows;
	rows.reserve(pixels.size());
	for (int y = height - 1; y >= 0; y--)
		rows.insert(rows.end(), pixels.begin() + size_t(y) * width, pixels.begin() + size_t(y + 1) * width);
	std::string png;
	auto append = [](void* to, void* data, int size) {
		static_cast<std::string*>(to)->append((char*)data, size_t(size));
	};
	stbi_write_png_to_func(append, &png, width, height, 4, rows.data(), width * 4);
	return png;
}

Cover Sprite::CoverAt(Vector2 point) const {
	if (!visible.Contains(point)) return Cover::None;
	Vector2 share{point.x / size.x + 0.5f, point.y / size.y + 0.5f}; // from the lower left
	if (texture) {
		int x = std::min(int(share.x * texture->width), texture->width - 1);
		int y = std::min(int(share.y * texture->height), texture->height - 1);
		int alpha = texture->pixels[size_t(y) * texture->width + x].a;
		return alpha < SeenAlpha ? Cover::None : alpha < OpaqueAlpha ? Cover::Glass : Cover::Opaque;
	}
	int x = int(share.x * pixelSize.x * PicturePixels / CoverSquare);
	int y = int((1 - share.y) * pixelSize.y * PicturePixels / CoverSquare);
	size_t square = size_t(y) * CoverSquares(pixelSize.x) + x;
	return square < cover.size() ? cover[square] : Cover::Glass;
}

SpritePtr ToSprite(TexturePtr texture) {
	if (!texture) return nullptr;
	auto sprite = std::make_shared<Sprite>();
	sprite->name = texture->name;
	sprite->pixelsPerUnit = 100;
	sprite->pixelSize = {float(texture->width), float(texture->height)};
	sprite->size = sprite->pixelSize / sprite->pixelsPerUnit;
	sprite->visible = {-sprite->size.x / 2, -sprite->size.y / 2, sprite->size.x, sprite->size.y};
	sprite->texture = std::move(texture);
	return sprite;
}

TexturePtr ToTexture(const Sprite& sprite) {
	if (sprite.texture) return sprite.texture;
	auto whole = [](float units) { return int(std::ceil(units * PicturePixels)); };
	auto texture = std::make_shared<Texture>(whole(sprite.pixelSize.x), whole(sprite.pixelSize.y));
	texture->name = sprite.name;
	std::ranges::fill(texture->pixels, Color32{0, 0, 0, 0});
	for (const Piece& piece : sprite.pieces) {
		auto pixels = ReadPiece(piece);
		if (piece.isHalf) pixels = Double(pixels, WithMargin(piece.w) / 2);
		for (int y = 0; y < piece.h; y++)
			for (int x = 0; x < piece.w; x++) {
				auto p =
					std::bit_cast<Color32>(pixels[size_t(PieceMargin + y) * WithMargin(piece.w) + PieceMargin + x]);
				auto straight = [&](int value) {
					return uint8_t(p.a ? std::min(255, (value * 255 + p.a / 2) / p.a) : 0);
				};
				int row = texture->height - 1 - piece.y - y;
				texture->pixels[size_t(row) * texture->width + piece.x + x] = {
					straight(p.r), straight(p.g), straight(p.b), p.a};
			}
	}
	return texture;
}
