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

// Unused so far: for authors who want to see the box of one object all the time.
class DrawBoxColLine : public Component, public ColliderOutline {
public:
	std::vector<Vector2> Corners() const override {
		auto* box = Object().Get<BoxCollider2D>();
		return box ? box->Parts().front() : std::vector<Vector2>();
	}
};

// Unused so far: the same for a polygon.
class DrawPolygonColLine : public Component, public ColliderOutline {
public:
	std::vector<Vector2> Corners() const override {
		std::vector<Vector2> corners;
		if (auto* polygon = Object().Get<PolygonCollider2D>())
			for (Vector2 point : polygon->points) corners.push_back(Object().PointToWorld(point + polygon->offset));
		return corners;
	}
};

// Unused so far: marks an object for a tool that measures pictures. The game doesn't mind it.
class TextureMemoryDebugger : public FblComponentActive {};
// Unused so far: marks an object for a tool that copies it. The game doesn't mind it.
class WObjectCloner : public Component {};

COMPONENT(DrawBoxColLine)
COMPONENT(DrawPolygonColLine)
COMPONENT(TextureMemoryDebugger)
COMPONENT(WObjectCloner)

} // namespace Kestrane::Fablion
