#include "roleplay/authoring/fixture.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Whatever lands on the same floor needs its lower edge to know who is nearer.
static void Stand(SceneObject& object, Vector2 size) {
	AddShade(object, size.x, -size.y / 2);
	SceneObject& bottom =
		AddChild(object, "Bottom", {0, -size.y / 2 + Constants::BottomGHeight / 2}, Constants::LayerIgnoreRaycast);
	bottom.Add<BoxCollider2D>().size = {size.x, Constants::BottomGHeight};
	object.Get<FblObject>()->m_bottom = bottom.Get<BoxCollider2D>();
	object.Add<FblGravityable>();
}

void Fixture::Authored(Fields& f) {
	m_picture.List(f), f("visible", m_hasPicture), f("tap", m_tap);
	f("stands", m_stands), f("hangs", m_hangs), f("sound", m_sound);
}

void Fixture::Build(SceneObject& object) {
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

void Fixture::AddOpening(SceneObject& object) {
	SceneObject* picture = object.Find("Parts/Picture");
	if (!picture) return;
	constexpr float rim = 0.15f, below = 0.1f, above = 0.6f;
	Vector2 size = picture->Get<SpriteRenderer>()->sprite->size;
	float top = size.y / 2 + above;
	AddPlace(object, Constants::ColliderGarbage, {0, (top - below) / 2}, {size.x - 2 * rim, top + below});
}

BUILDER(Fixture)

} // namespace Kestrane::Fablion
