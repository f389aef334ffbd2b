#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

// One place or surface of an object, with its box.
struct PartRecord : UnmoveCollideableData {
	std::string name;
	Vector2 at, size{1, 1};
	Vector2 offset; // of the box's middle: what is put there comes to rest at "at"
	int order = 1;  // above 0, what lies there is drawn in front of the object's own picture; below 0, behind it

	void List(Fields& f) {
		f("name", name), f("at", at), f("size", size), f("offset", offset), f("order", order);
		UnmoveCollideableData::List(f);
	}
};

template <class Part>
static UnmoveCollideableData& AddPart(
	SceneObject& object, FblUnmoveCollider& collider, const PartRecord& record, const char* layer) {
	SceneObject& part = AddChild(object, record.name, record.at, layer);
	auto& box = part.Add<BoxCollider2D>();
	box.size = record.size;
	box.offset = record.offset;
	part.Add<SortingGroup>().order = record.order;
	UnmoveCollideableData data = record;
	data.m_unmoveColliderPart = &part.Add<Part>();
	return collider.m_unmoveCollideableData.emplace_back(data);
}

static UnmoveCollideableData& AddPlace(SceneObject& object, const PartRecord& record) {
	auto& place =
		AddPart<FblPlaceColliderPart>(object, Its<FblPlaceCollider>(object), record, Constants::LayerCollider);
	place.m_unmoveColliderPart->Object().Get<BoxCollider2D>()->SetEnabled(false); // on while what fits is dragged
	return place;
}

UnmoveCollideableData& AddPlace(SceneObject& object, const std::string& name, Vector2 at, Vector2 size) {
	PartRecord record;
	record.name = name, record.at = at, record.size = size;
	return AddPlace(object, record);
}

// Places that things can be put into. What is dropped over "BoardSurfaceCol" lands on the surface "Board".
//
//	"Places": { "parts": [ { "name": "PegPlace", "at": [0, 1], "m_maxFblObjectChild": 1 } ] }
class Places : public Builder {
	std::vector<PartRecord> m_parts;

public:
	void Authored(Fields& f) override { f("parts", m_parts); }
	void Build(SceneObject& object) override {
		for (auto& record : m_parts) AddPlace(object, record);
	}
	void Finish(SceneObject& object) override {
		for (auto& record : m_parts)
			if (record.name.ends_with(m_overSurface)) Connect(object, record.name);
	}

private:
	static constexpr std::string_view m_overSurface = Constants::SurfaceColliderName;

	static void Connect(SceneObject& object, const std::string& name) {
		SceneObject* part = object.FindChild(name);
		SceneObject* board = object.FindChild(name.substr(0, name.size() - m_overSurface.size()));
		auto* place = part ? part->Get<FblPlaceColliderPart>() : nullptr;
		if (place && board && !place->m_surfacePart) place->m_surfacePart = board->Get<FblSurfacePart>();
	}
};

// Surfaces that things come to rest on. A thin box is a board; a tall one is a floor: things stay where they are put in
// it.
class Surfaces : public Builder {
	std::vector<PartRecord> m_parts;

public:
	void Authored(Fields& f) override { f("parts", m_parts); }
	void Build(SceneObject& object) override {
		auto& collider = Its<FblSurface>(object);
		for (auto& record : m_parts) AddPart<FblSurfacePart>(object, collider, record, Constants::LayerSurface);
	}
};

// Whoever sits in a vehicle is seen in front of the picture of its inside alone: no hat above the roof, no feet below
// the doors.
//
//	"Cabin": { "picture": "Sprites/Street/bus-back" }
class Cabin : public Builder {
	SpritePtr m_picture;

public:
	void Authored(Fields& f) override { f("picture", m_picture); }
	void Build(SceneObject&) override {}
	void Finish(SceneObject& object) override {
		for (size_t i = 0; i < object.ChildCount(); i++)
			if (IsSeat(object.Child(i).name)) CutOff(object.Child(i));
	}

private:
	void CutOff(SceneObject& seat) {
		auto& mask = AddChild(seat, "Inside", -seat.LocalPosition().XY()).Add<SpriteMask>();
		mask.sprite = m_picture;
		mask.limitsOthers = true;
	}
};

BUILDER(Places)
BUILDER(Surfaces)
BUILDER(Cabin)

} // namespace Kestrane::Fablion
