#include "roleplay/scene/authoring_aids.h"
#include "engine/classes.h"
#include "engine/collide.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

void ColliderOutline::Draw(Drawing& drawing) const {
	auto corners = Corners();
	for (size_t i = 0; i < corners.size(); i++)
		drawing.Line(corners[i], corners[(i + 1) % corners.size()], {1, 0, 0, 1});
}

class DrawBoxColLine : public Component, public ColliderOutline {
public:
	std::vector<Vector2> Corners() const override {
		auto* box = Object().Get<BoxCollider2D>();
		return box ? box->Parts().front() : std::vector<Vector2>();
	}
};

class DrawPolygonColLine : public Component, public ColliderOutline {
public:
	std::vector<Vector2> Corners() const override {
		std::vector<Vector2> corners;
		if (auto* polygon = Object().Get<PolygonCollider2D>())
			for (Vector2 point : polygon->points) corners.push_back(Object().PointToWorld(point + polygon->offset));
		return corners;
	}
};

// Marks that objects may carry.
class TextureMemoryDebugger : public FblComponentActive {};
class WObjectCloner : public Component {};

COMPONENT(DrawBoxColLine)
COMPONENT(DrawPolygonColLine)
COMPONENT(TextureMemoryDebugger)
COMPONENT(WObjectCloner)

} // namespace Kestrane::Fablion
