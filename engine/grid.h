#pragma once

#include "engine/interface.h"

// Puts its children side by side, row under row, from its upper left corner; inactive ones take no room. It is as high
// as its rows need, and as wide as a single row does. A list is a grid of one column:
//
//	{ "name": "People", "RectTransform": { "sizeDelta": [244, 0] },
//	  "Grid": { "columns": 2, "cell": [118, 158], "spacing": [4, 6] }, "children": [ ... ] }
class Grid : public Component {
public:
	int columns = 1;                   // 0: all in one row
	Vector2 cell;                      // the size of each child; (0, 0): its own
	Vector2 spacing;                   // between children
	Vector2 padding;                   // around them all, at the sides and at top and bottom
	TextAlign align = TextAlign::Left; // of rows that are shorter than the grid

	void Arrange(); // happens in every step; for who needs the new places at once
	void Started() override { Arrange(); }
	void LateStep(float) override { Arrange(); }
	void Authored(Fields& f) override;

private:
	using Row = std::vector<RectTransform*>;
	std::vector<Row> Rows() const;
	void PlaceRow(const Row& row, float top, Vector2 size);
};
