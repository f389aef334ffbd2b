#include "props/market/food_recipe.h"
#include "engine/classes.h"
#include "props/kitchen/food_marks.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"
#include <charconv>
#include <sstream>

namespace Kestrane::Fablion {

int RecipeData::GetIndex(const std::string& material) const {
	auto found = std::ranges::find(m_materialData, material);
	return found == m_materialData.end() ? -1 : int(found - m_materialData.begin());
}

std::string RecipeData::Counts() const {
	std::string text;
	for (int count : CurrentMaterial) text += (text.empty() ? "" : ",") + std::to_string(count);
	return text;
}

void RecipeData::SetCounts(const std::string& counts) {
	std::istringstream parts(counts);
	std::string part;
	for (int& count : CurrentMaterial) {
		if (!std::getline(parts, part, ',')) return;
		int number = 0;
		if (std::from_chars(part.data(), part.data() + part.size(), number).ec == std::errc())
			count = std::max(number, 0);
	}
}

void FblFoodRecipe::Authored(Fields& f) {
	f("m_materialID", m_materialID), f("m_recipeData", m_recipeData), f("m_autoCreateRecipe", m_autoCreateRecipe);
	f("m_disallowMaterialNotInList", m_disallowMaterialNotInList);
}

void FblFoodRecipe::AfterInitComponent() {
	for (auto& recipe : m_recipeData) recipe.CurrentMaterial.resize(recipe.m_materialData.size());
}

void FblFoodRecipe::Saved(Fields& f) {
	std::vector<std::string> left;
	for (auto& recipe : m_recipeData) left.push_back(recipe.Counts());
	f("m_materialLeft", left);
	for (size_t i = 0; i < std::min(left.size(), m_recipeData.size()); i++) m_recipeData[i].SetCounts(left[i]);
}

const std::string* FblFoodRecipe::MaterialOf(FblObject& obj) const {
	auto* food = obj.GetFblComponent<FblCombineMaterial>();
	auto* material = food ? food->GetMaterial(m_materialID) : nullptr;
	return material ? &material->m_materialName : nullptr;
}

bool FblFoodRecipe::IsValidStickingObj(FblObject& obj) {
	const std::string* material = IsBusy ? nullptr : MaterialOf(obj);
	if (!material) return false;
	return !m_disallowMaterialNotInList ||
		std::ranges::any_of(m_recipeData, [&](auto& recipe) { return recipe.GetIndex(*material) >= 0; });
}

// It counts from now on: whoever leaves while it flies finds it counted. It's told when it has arrived.
void FblFoodRecipe::OnSubmitItem(const ColliderTriggerData& data) {
	const std::string* material = MaterialOf(data.mover);
	auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
	if (!material || !mouth) return;
	AddMaterialToRecipe(*material);
	PlaySound("garbage", true);
	GameController()->GetDestructionController().StickAndDestroy(
		*data.collidedPart1, *mouth,
		[machine = Ref(this)] {
			if (machine) machine->BroadcastEvent(BaseSenderEv("ev_material_update"));
		},
		"ev_new_material_enter");
}

const RecipeData* FblFoodRecipe::GetRecipe(const std::string& id) const {
	auto recipe = std::ranges::find(m_recipeData, id, &RecipeData::m_id);
	return recipe == m_recipeData.end() ? nullptr : &*recipe;
}

bool FblFoodRecipe::IsEnoughMaterial(const std::string& id) const {
	const RecipeData* recipe = GetRecipe(id);
	return recipe && recipe->IsEnough();
}

void FblFoodRecipe::ConsumeMaterial(const std::string& id) {
	const RecipeData* made = GetRecipe(id);
	if (!made) return;
	for (auto& material : made->m_materialData) RemoveMaterialFromRecipe(material);
}

void FblFoodRecipe::AddMaterialToRecipe(const std::string& material) {
	for (auto& recipe : m_recipeData)
		if (int index = recipe.GetIndex(material); index >= 0) recipe.CurrentMaterial[size_t(index)]++;
}

void FblFoodRecipe::RemoveMaterialFromRecipe(const std::string& material) {
	for (auto& recipe : m_recipeData)
		if (int index = recipe.GetIndex(material); index >= 0 && recipe.CurrentMaterial[size_t(index)] > 0)
			recipe.CurrentMaterial[size_t(index)]--;
}

COMPONENT(FblFoodRecipe)

} // namespace Kestrane::Fablion
