#pragma once

#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

struct RecipeData {
	std::string m_id;
	std::vector<std::string> m_materialData; // the names of what it needs, each once
	std::vector<int> CurrentMaterial;        // how many of each are in; authored: at first

	void List(Fields& f) {
		f("m_id", m_id), f("m_materialData", m_materialData), f("CurrentMaterial", CurrentMaterial);
	}
	int GetIndex(const std::string& material) const; // -1: not needed
	bool IsEnough() const { return std::ranges::find(CurrentMaterial, 0) == CurrentMaterial.end(); }
	std::string Counts() const; // "2,0,1"
	void SetCounts(const std::string& counts);
};

// Swallows ingredients and counts them, each for all recipes that need it. A food maker on the same object cooks.
class FblFoodRecipe : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
public:
	void Authored(Fields& f) override;
	void AfterInitComponent() override;
	void Saved(Fields& f) override;
	bool IsValidStickingObj(FblObject& obj) override;
	void OnSubmitItem(const ColliderTriggerData& data) override;

	const RecipeData* GetRecipe(const std::string& id) const;
	bool IsEnoughMaterial(const std::string& id) const;
	void ConsumeMaterial(const std::string& id);

	bool m_autoCreateRecipe = true; // as soon as all is in
	bool IsBusy = false;            // takes nothing

private:
	const std::string* MaterialOf(FblObject& obj) const; // the name of what it is to this machine
	void AddMaterialToRecipe(const std::string& material); // to all that need it
	void RemoveMaterialFromRecipe(const std::string& material);

	std::string m_materialID = "FoodMaker";
	std::vector<RecipeData> m_recipeData;
	bool m_disallowMaterialNotInList = true;
};

} // namespace Kestrane::Fablion
