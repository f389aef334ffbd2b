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

COMPONENT(FblFruit)
COMPONENT(FblShowsFruit)
COMPONENT(FblFoodTopping)
COMPONENT(FblCombineMaterial)
COMPONENT(FblIngredient)

} // namespace Kestrane::Fablion
