#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "props/kitchen/liquid.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

// What is in a glass, jug or machine, behind its picture. The class that holds it follows, "FblDrinkable" as a rule.
//
//	"Liquid": { "mask": "Sprites/Cafe/tumbler-mask", "corner": [7, 5], "color": "#f25c4b", "level": 1 }
//
// What is made from a template tells only what is in it: "Liquid": { "color": "#f25c4b", "level": 0.5 }
class Liquid : public Builder {
	PictureRecord m_mask;
	Vector2 m_corner; // where the mask's upper left corner lies in the holder's picture, in its pixels
	Color m_color;
	float m_level = 1; // 0: empty
	std::string m_pattern = Constants::DefaultCommonDrinkTexture;
	int m_order = -1; // in front of the glass when it's positive
	Ref<SpriteMask> m_built;
	Ref<SpriteRenderer> m_liquid;

public:
	void Authored(Fields& f) override {
		f("mask", m_mask.picture), f("corner", m_corner), f("color", m_color), f("level", m_level);
		f("pattern", m_pattern), f("order", m_order);
	}

	void Build(SceneObject& object) override {
		SceneObject* parts = object.FindChild("Parts");
		if (SceneObject* present = parts ? parts->FindChild("Liquid") : nullptr) return Fill(*present);
		SceneObject* holder = parts ? parts->FindChild("Picture") : nullptr;
		SpritePtr mask = m_mask.LoadFor(object), pattern = LoadSprite(m_pattern);
		if (!holder || !mask || !pattern) return;
		Vector2 size = holder->Get<SpriteRenderer>()->sprite->size;
		Vector2 corner{m_corner.x / mask->pixelsPerUnit - size.x / 2, size.y / 2 - m_corner.y / mask->pixelsPerUnit};
		Vector2 middle = holder->LocalPosition().XY() + corner + Vector2{mask->size.x, -mask->size.y} / 2;
		SceneObject& cut = AddChild(*parts, "Liquid", middle);
		cut.tag = Constants::DrinkTextureTag;
		m_built = &cut.Add<SpriteMask>();
		m_built->sprite = mask;
		SceneObject& level = AddChild(cut, "Level");
		m_liquid = &AddPicture(level, "Picture", pattern, {0, (mask->size.y - pattern->size.y) / 2}, m_order);
		m_liquid->mask = MaskInteraction::VisibleInside;
		m_liquid->Object().tag = Constants::DrinkTextureTag;
		Fill(cut);
	}

	void Finish(SceneObject& object) override {
		auto* holder = object.Get<FblDrinkBase>();
		if (holder && m_built && m_liquid) holder->SetPictures(*m_built, *m_liquid);
	}

private:
	void Fill(SceneObject& cut) const {
		SceneObject& level = *cut.FindChild("Level");
		level.SetLocalPosition({0, (m_level - 1) * cut.Get<SpriteMask>()->sprite->size.y});
		level.FindChild("Picture")->Get<SpriteRenderer>()->color = m_color;
	}
};

BUILDER(Liquid)

} // namespace Kestrane::Fablion
