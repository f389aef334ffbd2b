#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// Everything that a thing needs to be carried about, from its picture and its types:
//
//	{ "name": "Ball", "at": [2, 1], "Movable": { "picture": "Sprites/Playroom/ball", "type": ["Toy"] } }
//
// The root is at scale 1 and unturned; its first child "Parts" holds the picture and the tap area; "ColPart" slides
// over places, "Bottom" stands on surfaces. Children and components that follow in the file refine what is built here.
class Movable : public Builder {
	PictureRecord m_picture;
	std::vector<ObjectType> m_type;
	std::vector<std::string> m_touches; // places that hear of it when it's carried over them, and don't take it
	float m_waterline = -1; // how high above the picture's lower edge it floats; negative: at half its height
	bool m_hasShade = true; // on the ground where it stands
	bool m_hangs = false;   // a shadow on the wall
	std::string m_sound;    // a tap makes it wobble with this sound; empty: no answer
	Vector2 m_grip;         // where a hand takes it, in pixels of its picture; none: it's found

public:
	void Authored(Fields& f) override {
		m_picture.List(f), f("type", m_type), f("touches", m_touches);
		f("waterline", m_waterline), f("shade", m_hasShade), f("hangs", m_hangs), f("sound", m_sound);
		f("grip", m_grip);
	}

	void Build(SceneObject& object) override {
		if (object.Get<FblObject>()) return ReportProblem("is something already, and no \"Movable\" as well", &object);
		SpritePtr sprite = m_picture.LoadFor(object);
		if (!sprite) return;
		Vector2 size = sprite->size;
		float middle = m_waterline < 0 ? 0 : size.y / 2 - m_waterline; // of the picture, above the root

		SceneObject& parts = AddChild(object, "Parts");
		parts.SetSiblingIndex(0); // what it's like may have brought places along
		AddPicture(parts, "Picture", sprite, {0, middle});
		if (m_hangs) AddWallShadow(parts, sprite);
		AddTapArea(parts);
		Vector2 grip = PointOf(*sprite, m_grip);
		Grips grips = m_grip == Vector2() ? GripsOf(*sprite) : Grips{grip, grip};
		AddChild(parts, "GripLeft", Vector2{0, middle} + grips.left); // comes into that hand
		AddChild(parts, "GripRight", Vector2{0, middle} + grips.right);
		if (m_hasShade && !m_picture.picture.empty()) AddShade(object, size.x, middle - size.y / 2);
		SceneObject& colPart = AddChild(object, "ColPart", {0, middle}, Constants::LayerCollider);
		colPart.Add<BoxCollider2D>().size = size;
		colPart.Get<BoxCollider2D>()->SetEnabled(false); // on only while it is dragged
		auto& movePart = colPart.Add<FblMoveColliderPart>();
		SceneObject& bottom = AddChild(
			object, "Bottom", {0, middle - size.y / 2 + Constants::BottomGHeight / 2}, Constants::LayerIgnoreRaycast);
		bottom.Add<BoxCollider2D>().size = {size.x, Constants::BottomGHeight};

		object.Add<FblObject>().m_bottom = bottom.Get<BoxCollider2D>();
		object.Add<SortingGroup>();
		// First: some props switch it on again when their own state is loaded.
		object.Add<FblDraggable>().m_endDragSfx = m_picture.picture.empty() ? "" : "puff";
		auto& mover = Its<FblMoveCollider>(object);
		mover.m_moveCollideableData.m_moveColliderPart = &movePart;
		mover.m_moveCollideableData.m_objectType = m_type;
		for (const std::string& place : m_touches)
			mover.m_collisionTriggers.emplace_back(
				"ColPart", place, ContactEvent("ColPart", place), ComparisonType::StartsWith, "", 0, true);
		Its<FblStickable>(object);
		object.Add<FblGravityable>();
		object.Add<FblDestroyable>();
		if (!m_sound.empty()) AddWobble(object, parts, m_sound, size);
	}

	void Finish(SceneObject& object) override {
		FitTapArea(object, 0.8f);
		bool isWorn = std::ranges::any_of(
			m_type, [](ObjectType type) { return type == ObjectType::Bag || type == ObjectType::Hangable; });
		SceneObject* loop = object.Find(isWorn ? "Parts/WearArea" : "Parts/Loop"); // what hangs on hooks
		if (!loop || m_grip != Vector2()) return;
		for (const char* name : {"Parts/GripLeft", "Parts/GripRight"}) // hangs from hands, too
			if (SceneObject* grip = object.Find(name)) grip->SetLocalPosition(loop->LocalPosition());
	}
};

BUILDER(Movable)

} // namespace Kestrane::Fablion
