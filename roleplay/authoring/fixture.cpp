#include "engine/classes.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/model/object.h"
#include "roleplay/scene/constants.h"

namespace Kestrane::Fablion {

// A thing that stays where it is: a scene object with a picture and, when asked, a tap area as large as what is seen.
//
//	{ "name": "Lamp", "Fixture": { "picture": "Sprites/Playroom/lamp", "tap": true }, "FblTappable": { ... } }
class Fixture : public Builder {
	PictureRecord m_picture;
	bool m_hasPicture = true, m_tap = false;
	bool m_stands = false, m_hangs = false; // a shade on the floor; a shadow on the wall
	std::string m_sound;                    // a tap makes it wobble with this sound; empty: no answer of its own

public:
	void Authored(Fields& f) override {
		m_picture.List(f), f("visible", m_hasPicture), f("tap", m_tap);
		f("stands", m_stands), f("hangs", m_hangs), f("sound", m_sound);
	}

	void Build(SceneObject& object) override {
		if (!object.Get<FblObject>()) object.Add<FblObject>();
		if (!object.Get<SortingGroup>()) object.Add<SortingGroup>();
		SceneObject& parts = AddChild(object, "Parts");
		SpritePtr sprite = m_hasPicture ? m_picture.LoadFor(object) : nullptr;
		if (sprite) AddPicture(parts, "Picture", sprite);
		if (sprite && m_stands) Stand(object, sprite->size);
		if (sprite && m_hangs) AddWallShadow(parts, sprite);
		if (!m_tap && m_sound.empty()) return;
		AddTapArea(parts, sprite ? Vector2() : m_picture.size);
		if (!m_sound.empty()) AddWobble(object, parts, m_sound, sprite ? sprite->size : m_picture.size);
	}

	void Finish(SceneObject& object) override { FitTapArea(object); }

private:
	// Whatever lands on the same floor needs its lower edge to know who is nearer.
	static void Stand(SceneObject& object, Vector2 size) {
		AddShade(object, size.x, -size.y / 2);
		SceneObject& bottom =
			AddChild(object, "Bottom", {0, -size.y / 2 + Constants::BottomGHeight / 2}, Constants::LayerIgnoreRaycast);
		bottom.Add<BoxCollider2D>().size = {size.x, Constants::BottomGHeight};
		object.Get<FblObject>()->m_bottom = bottom.Get<BoxCollider2D>();
		object.Add<FblGravityable>();
	}
};

BUILDER(Fixture)

} // namespace Kestrane::Fablion
