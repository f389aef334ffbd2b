#include "engine/grid.h"
#include "engine/classes.h"

void Grid::Authored(Fields& f) {
	f("columns", columns);
	f("cell", cell);
	f("spacing", spacing), f("padding", padding);
	f("align", align);
}

void Grid::Arrange() {
	auto* rect = Object().Get<RectTransform>();
	if (!rect) return;
	auto rows = Rows();
	std::vector<Vector2> sizes;
	Vector2 needed = padding * 2;
	for (const Row& row : rows) {
		Vector2 size{spacing.x * float(row.size() - 1), 0};
		for (RectTransform* child : row) {
			if (cell != Vector2() && child->Size() != cell) child->SetSizeDelta(cell);
			size = {size.x + child->Size().x, std::max(size.y, child->Size().y)};
		}
		sizes.push_back(size);
		needed = {std::max(needed.x, size.x + padding.x * 2), needed.y + size.y};
	}
	if (!rows.empty()) needed.y += spacing.y * float(rows.size() - 1);
	if (columns > 0) needed.x = rect->Size().x;
	Vector2 growth = needed - rect->Size();
	if (growth.x != 0) rect->SetSizeDelta(rect->SizeDelta() + Vector2{growth.x, 0});
	if (growth.y != 0) rect->SetOffsetMin(rect->OffsetMin() - Vector2{0, growth.y}); // its upper edge stays

	Rect area = rect->LocalRect();
	float top = area.y + area.height - padding.y;
	for (size_t i = 0; i < rows.size(); i++) {
		PlaceRow(rows[i], top, sizes[i]);
		top -= sizes[i].y + spacing.y;
	}
}

std::vector<Grid::Row> Grid::Rows() const {
	std::vector<Row> rows;
	for (size_t i = 0; i < Object().ChildCount(); i++) {
		SceneObject& child = Object().Child(i);
		auto* rect = child.Get<RectTransform>();
		if (!rect || !child.IsSelfActive()) continue;
		if (rows.empty() || int(rows.back().size()) == columns) rows.emplace_back();
		rows.back().push_back(rect);
	}
	return rows;
}

void Grid::PlaceRow(const Row& row, float top, Vector2 size) {
	Rect area = Object().Get<RectTransform>()->LocalRect();
	float free = area.width - padding.x * 2 - size.x, x = area.x + padding.x;
	if (align == TextAlign::Center) x += free / 2;
	if (align == TextAlign::Right) x += free;
	for (RectTransform* child : row) {
		Vector2 own = child->Size(), pivot = child->Pivot();
		Vector3 at{
			x + pivot.x * own.x, top - (size.y + own.y) / 2 + pivot.y * own.y, child->Object().LocalPosition().z};
		if (child->Object().LocalPosition() != at) child->Object().SetLocalPosition(at);
		x += own.x + spacing.x;
	}
}

COMPONENT(Grid)
