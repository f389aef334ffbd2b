#include "props/kitchen/food_marks.h"
#include "engine/classes.h"
#include "props/kitchen/preview.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

void FblShowsFruit::Authored(Fields& f) {
	f("m_tinted", m_tinted), f("m_piece", m_piece), f("m_pieceSize", m_pieceSize), f("m_pieceBottom", m_pieceBottom);
}

void FblShowsFruit::Saved(Fields& f) {
	if (m_tinted) m_look.m_fruitColor = ToColor32(m_tinted->color); // also of one that no machine made
	m_look.List(f);
}

void FblShowsFruit::Show(const FruitLook& fruit) {
	m_look = fruit;
	if (m_tinted) m_tinted->color = ToColor(fruit.m_fruitColor);
	if (!m_piece || !fruit.m_fruit) return;
	ShowFitted(*m_piece, fruit.m_fruit, m_pieceSize);
	SceneObject& piece = m_piece->Object();
	piece.SetLocalPosition({0, m_pieceBottom + piece.LocalScale().y * fruit.m_fruit->size.y / 2, 0});
}

void ShowFruit(FblObject& product, const FruitLook& fruit) {
	if (auto* plain = product.GetFblComponent<FblShowsFruit>()) plain->Show(fruit);
}

// A fruit, or a piece of it: all that machines want to know. "cake" and "pie" are templates in Foods/, where they were
// drawn for this fruit.
//
//	"Fruit": { "kind": "plum", "color": "#835fba" }
//	"Fruit": { "kind": "apple", "color": "#d3e57f", "pie": "PieApple" }
class Fruit : public Builder {
	std::string m_kind, m_cake = "FruitCake", m_pie = "FruitPie";
	Color32 m_color; // of its juice

public:
	void Authored(Fields& f) override { f("kind", m_kind), f("color", m_color), f("cake", m_cake), f("pie", m_pie); }
	void Build(SceneObject& object) override {
		SceneObject* found = object.Find("Parts/Picture");
		auto* picture = found ? found->Get<SpriteRenderer>() : nullptr;
		auto& fruit = object.Add<FblFruit>();
		fruit.m_fruitID = m_kind, fruit.m_mainSprite = picture, fruit.m_color = m_color;
		object.Add<FblFoodMaterial>().m_materialData = {{"cake", "Foods/" + m_cake, picture}};
		object.Add<FblPieMaterial>().m_piePath = "Foods/" + m_pie;
		object.Add<FblCombineMaterial>().m_materialData = {{"fruit", m_kind}};
	}
};

COMPONENT(FblFruit)
COMPONENT(FblShowsFruit)
COMPONENT(FblFoodMaterial)
COMPONENT(FblPieMaterial)
COMPONENT(FblFoodTopping)
COMPONENT(FblCombineMaterial)
COMPONENT(FblIngredient)
BUILDER(Fruit)

} // namespace Kestrane::Fablion
