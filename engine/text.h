#pragma once

// Where the letters of a text go, and their pictures.

#include "engine/draw.h"

struct Letter {
	int font;
	uint32_t code;
	Vector2 pen; // on the base line, in the object's own units
};

struct TextLayout {
	std::vector<Letter> letters;
	Rect area;
	float letterSize; // what fonts call the size of a letter: less than a line
};
const TextLayout& LayOut(const Text& text);

struct LetterPicture {
	TexturePtr texture; // none for a space
	Rect uv;
	Rect area; // around the pen, in letter sizes
};
const LetterPicture& PictureOf(const Letter& letter, float pixels); // for letters of that size on the screen
