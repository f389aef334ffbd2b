#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

// The file of all drawn pictures, which tools/draw_pictures.cpp makes from the SVG files of data/ and the game reads.
// It begins with a text that has a line for each picture and ends with an empty line:
//
//	path print width height pieces, then for each piece: x y w h begin bytes; then cover
//
// print        of the SVG file and the tool: what has the same one in the last file is taken over from there
// width height of the whole picture (its view box), in its own units
// x y w h      a piece of what is visible, in pixels from the upper left corner. "/2" behind them: it has only soft
//              colours, and is kept at half the size
// begin bytes  its pixels behind that text, compressed: red, green, blue, alpha; premultiplied, rows from the top down
// cover        where a finger finds the picture: how much each small square of it covers, rows from the top down. A
//              letter is a run of up to 25 alike: CoverLetter + 3 * length + Cover. Older files have none
//
// The pieces of a picture lie in a grid, without those where it is transparent.

constexpr int PicturePixels = 2; // for each unit of a picture: screens are denser than the drawings
constexpr int PieceSize = 252;   // at most, each way

// The pixels of a piece have some of its surroundings on each side, and their number can be halved twice, also when it
// is kept at half the size. So no neighbour on the same texture shines in, and no seam is seen between two pieces,
// however small they are drawn.
constexpr int PieceMargin = 2;
constexpr int WithMargin(int size) { return (size + 2 * PieceMargin + 7) / 8 * 8; }

enum class Cover : char { None, Glass, Opaque };
constexpr int SeenAlpha = 25, OpaqueAlpha = 230;
constexpr char CoverLetter = '0';
constexpr int CoverSquare = 16; // pixels
inline int CoverSquares(double units) { return int(std::ceil(units * PicturePixels / CoverSquare - 1e-6)); }

// A quarter as many pixels, each the mean of four. Two colours of a pixel are added up at once.
inline std::vector<uint32_t> Halve(const std::vector<uint32_t>& pixels, int width) {
	std::vector<uint32_t> half;
	half.reserve(pixels.size() / 4);
	for (const uint32_t* row = pixels.data(); row < pixels.data() + pixels.size(); row += 2 * width)
		for (const uint32_t* at = row; at < row + width; at += 2) {
			uint32_t a = at[0], b = at[1], c = at[width], d = at[width + 1], mask = 0xff00ff;
			uint32_t even = (a & mask) + (b & mask) + (c & mask) + (d & mask) + 0x20002;
			uint32_t odd = (a >> 8 & mask) + (b >> 8 & mask) + (c >> 8 & mask) + (d >> 8 & mask) + 0x20002;
			half.push_back((even >> 2 & mask) | (odd >> 2 & mask) << 8);
		}
	return half;
}

// Back to the full size, as smoothly as the graphics card does it: "width" is that of the half.
inline std::vector<uint32_t> Double(const std::vector<uint32_t>& half, int width) {
	int height = int(half.size()) / width;
	auto at = [&](int x, int y) {
		return half[size_t(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)];
	};
	std::vector<uint32_t> pixels;
	pixels.reserve(half.size() * 4);
	for (int y = 0; y < 2 * height; y++)
		for (int x = 0; x < 2 * width; x++) {
			int besideX = x / 2 + (x % 2 ? 1 : -1), besideY = y / 2 + (y % 2 ? 1 : -1);
			uint32_t near = at(x / 2, y / 2), beside = at(besideX, y / 2), above = at(x / 2, besideY);
			uint32_t across = at(besideX, besideY), pixel = 0;
			for (int color : {0, 8, 16, 24}) {
				auto part = [&](uint32_t from) { return from >> color & 255; };
				pixel |= (9 * part(near) + 3 * part(beside) + 3 * part(above) + part(across) + 8) / 16 << color;
			}
			pixels.push_back(pixel);
		}
	return pixels;
}
