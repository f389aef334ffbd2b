#pragma once

// What machines see in a food. Written in the food's template, so that it works in every machine and every place.
//
// What goes in decides what comes out, be it cake, pie, milk, juice or ice cream: the one that was drawn for that
// fruit, or else the plain one, which shows its colour.
// A new fruit needs no more than the short form "Fruit".

#include "engine/draw.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// How a fruit shows in what is made of it.
struct FruitLook {
	SpritePtr m_fruit;
	Color32 m_fruitColor;
	void List(Fields& f) { f("m_fruit", m_fruit), f("m_fruitColor", m_fruitColor); }
};

class FblFruit : public FblComponentActive, public IUserInputTap {
public:
	void Authored(Fields& f) override {
		f("m_fruitID", m_fruitID), f("m_mainSprite", m_mainSprite), f("m_color", m_color);
	}
	Color32 GetColor() const { return m_color; }
	FruitLook Look() const { return {m_mainSprite ? m_mainSprite->sprite : nullptr, m_color}; }
	void OnTap(Collider2D& pressed) override; // in a blender it switches that on

	// Inside, the blender's mask cuts it, too.
	void EnterJuicer() { SetMask(MaskInteraction::VisibleInside); }
	void ExitJuicer() { SetMask(MaskInteraction::None); }

	std::string m_fruitID; // "strawberry"
	Ref<SpriteRenderer> m_mainSprite;
	Color32 m_color; // of its juice

private:
	void SetMask(MaskInteraction mask) {
		if (m_mainSprite) m_mainSprite->mask = mask;
	}
};

// A plain cake, pie or ice cream: it has the colour of its fruit, and a piece lies on it.
class FblShowsFruit : public FblComponentActive {
	Ref<SpriteRenderer> m_tinted, m_piece;
	Vector2 m_pieceSize{0.8f, 0.6f};
	float m_pieceBottom = 0;
	FruitLook m_look;

public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void OnLoaded() override { Show(m_look); }
	void Show(const FruitLook& fruit);
};
void ShowFruit(FblObject& product, const FruitLook& fruit); // if it's a plain one

// The line for a fruit or drink in a machine's table. One that names none makes the plain product, of all others.
template <class Line, class Names>
const Line* LineFor(const std::vector<Line>& table, Names Line::*names, const std::string& kind) {
	auto line = std::ranges::find_if(table, [&](const Line& line) {
		auto& known = line.*names;
		if constexpr (std::is_same_v<Names, std::string>) return known.empty() || known == kind;
		else return known.empty() || std::ranges::count(known, kind) > 0;
	});
	return line == table.end() ? nullptr : &*line;
}

// What the oven makes of a food, and any converter takes.
struct MaterialData {
	std::string m_materialID;  // of the machines that take it
	std::string m_convertPath; // what an oven makes of it, below "Prefabs/Objects/"
	Ref<SpriteRenderer> m_preview;
	void List(Fields& f) {
		f("m_materialID", m_materialID), f("m_convertPath", m_convertPath), f("m_preview", m_preview);
	}
};

class FblFoodMaterial : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_materialData", m_materialData); }
	const MaterialData* GetMaterial(const std::string& id) const {
		auto data = std::ranges::find(m_materialData, id, &MaterialData::m_materialID);
		return data == m_materialData.end() ? nullptr : &*data;
	}
	std::vector<MaterialData> m_materialData;
};

// Marks a fruit for the pie house, and names its pie.
class FblPieMaterial : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_piePath", m_piePath); }
	std::string m_piePath; // below "Prefabs/Objects/"
};

// Pizzas and waffles show what is carried over them, by this word.
class FblFoodTopping : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_toppingID", m_toppingID); }
	std::string m_toppingID;
};

// As what a food counts: its kind says which machine takes it and into which slot, its name which recipes it fits.
struct CombineMaterialData {
	std::string m_materialID, m_materialName;
	void List(Fields& f) { f("m_materialID", m_materialID), f("m_materialName", m_materialName); }
};

class FblCombineMaterial : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_materialData", m_materialData); }
	const CombineMaterialData* GetMaterial(const std::string& id) const {
		auto data = std::ranges::find(m_materialData, id, &CombineMaterialData::m_materialID);
		return data == m_materialData.end() ? nullptr : &*data;
	}
	std::vector<CombineMaterialData> m_materialData;
};

class FblIngredient : public FblComponentBase {
public:
	void Authored(Fields& f) override { f("m_ingredientIndex", m_ingredientIndex); }
	int m_ingredientIndex = 0; // in ListOfIngredients()
};

} // namespace Kestrane::Fablion
