#include "engine/classes.h"
#include "engine/collide.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/developer_overlay.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// For authors who want to see the box of one object all the time.
class DrawBoxColLine : public Component, public ColliderOutline {
public:
	std::vector<Vector2> Corners() const override {
		auto* box = Object().Get<BoxCollider2D>();
		return box ? box->Parts().front() : std::vector<Vector2>();
	}
};

// The same for a polygon.
class DrawPolygonColLine : public Component, public ColliderOutline {
public:
	std::vector<Vector2> Corners() const override {
		std::vector<Vector2> corners;
		if (auto* polygon = Object().Get<PolygonCollider2D>())
			for (Vector2 point : polygon->points) corners.push_back(Object().PointToWorld(point + polygon->offset));
		return corners;
	}
};

// Marks an object for a tool that measures pictures. The game doesn't mind it.
class TextureMemoryDebugger : public FblComponentActive {};
// Marks an object for a tool that copies it. The game doesn't mind it.
class WObjectCloner : public Component {};

// Shows the cast in pictures that were drawn for a poster, say. A button calls "ChangeImage".
class CharacterShowcase : public Component {
	std::string m_characterSpecificFolder = "CharAdult";

public:
	void Authored(Fields& f) override { f("m_characterSpecificFolder", m_characterSpecificFolder); }
	void Called(const std::string& what, const std::string&) override {
		if (what == "ChangeImage") ChangeImage();
	}

	void ChangeImage() {
		auto pictures = Object().GetAllBelow<SpriteRenderer>();
		LogInfo("Total Sprite Renderer: " + std::to_string(pictures.size()));
		for (auto* picture : pictures) {
			if (!picture->sprite) continue;
			std::string path = "Showcase/Sprites/Characters/" + m_characterSpecificFolder + "/" + picture->sprite->name;
			LogInfo(path);
			if (auto drawn = LoadSprite(path, Missing::IsFine)) picture->sprite = drawn;
		}
		LogInfo("DONE");
	}
};

COMPONENT(DrawBoxColLine)
COMPONENT(DrawPolygonColLine)
COMPONENT(TextureMemoryDebugger)
COMPONENT(WObjectCloner)
COMPONENT(CharacterShowcase)

} // namespace Kestrane::Fablion
