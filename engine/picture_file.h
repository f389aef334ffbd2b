#pragma once

#include <cmath>

// The file of all drawn pictures, which tools/draw_pictures.cpp makes from the SVG files of data/ and the game reads.
// It begins with a text that has a line for each picture and ends with an empty line:
//
//	path print width height pieces, then for each piece: x y w h begin bytes; then cover
//
// print        of the SVG file and the tool: what has the same one in the last file is taken over from there
// width height of the whole picture (its view box), in its own units
// x y w h      a piece of what is visible, in pixels from the upper left corner
// begin bytes  its pixels behind that text, compressed: red, green, blue, alpha; premultiplied, rows from the top down
// cover        where a finger finds the picture: how much each small square of it covers, rows from the top down. A
//              letter is a run of up to 25 alike: CoverLetter + 3 * length + Cover. Older files have none
//
// The pieces of a picture lie in a grid, without those where it is transparent.

constexpr int PicturePixels = 2; // for each unit of a picture: screens are denser than the drawings
constexpr int PieceSize = 508;   // at most, each way

// The pixels of a piece have some of its surroundings on each side, and their number can be halved twice. So no
// neighbour on the same texture shines in, and no seam is seen between two pieces, however small they are drawn.
constexpr int PieceMargin = 2;
constexpr int WithMargin(int size) { return (size + 2 * PieceMargin + 3) / 4 * 4; }

enum class Cover : char { None, Glass, Opaque };
constexpr int SeenAlpha = 25, OpaqueAlpha = 230;
constexpr char CoverLetter = '0';
constexpr int CoverSquare = 16; // pixels
inline int CoverSquares(double units) { return int(std::ceil(units * PicturePixels / CoverSquare - 1e-6)); }
