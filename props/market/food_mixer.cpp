#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "props/kitchen/food_marks.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

static constexpr const char* ResourcesSpriteRecipe = "Sprites/Recipes/recipe";

// A table that knows the recipe book: when all that a dish needs lies on it, the dish is there instead.
class FblFoodMixerSurface : public FblComponentActive, public ISurfaceColliderTrigger {
	bool m_drinkOnly = false;
	Ref<FblUnmoveColliderPart> m_spawnPlace;

public:
	void Authored(Fields& f) override { f("m_drinkOnly", m_drinkOnly), f("m_spawnPlace", m_spawnPlace); }
	bool NeedsAll() const override { return true; }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (landed.Owner()->GetFblComponent<FblIngredient>()) Start(DoCheck(landed.Owner()));
	}

private:
	std::vector<FblIngredient*> IngredientsOnSurface() const {
		std::vector<FblIngredient*> ingredients;
		Owner()->Parenting().Loop([&](FblObject& held) {
			auto* ingredient = held.IsInAction ? nullptr : held.GetFblComponent<FblIngredient>();
			if (ingredient) ingredients.push_back(ingredient);
		});
		return ingredients;
	}
	Routine DoCheck(Ref<FblObject> last) {
		co_await NextStep(); // it has just landed: nothing is made in the middle of that
		auto ingredients = IngredientsOnSurface();
		std::vector<int> indexes;
		for (auto* ingredient : ingredients) indexes.push_back(ingredient->m_ingredientIndex);
		for (auto& recipe : Constants::RecipesBook()) {
			if ((m_drinkOnly && recipe.m_folderPath != "Drinks") || !recipe.CanBeSpawn(indexes)) continue;
			Vector2 at = last ? last->RootTransform().LocalPos() : Vector2();
			FblObject* dish = GameController()->m_runtimeObjectCreator->CloneFblObject(
				recipe.GetPath(), m_spawnPlace, at, true, false);
			if (!dish) co_return;
			DestroyUsedIngredient(recipe.m_listOfIngredients, ingredients);
			LetFall(*dish, dynamic_cast<FblSurfacePart*>(m_spawnPlace.Get())); // hides no other one
			co_return;
		}
	}
	void DestroyUsedIngredient(const std::vector<int>& used, std::vector<FblIngredient*> ingredients) {
		for (int index : used) {
			auto found = std::ranges::find(ingredients, index, &FblIngredient::m_ingredientIndex);
			GameController()->GetDestructionController().ToTrash(*(*found)->Owner());
			ingredients.erase(found);
		}
	}
};

// The recipe book on the wall: two buttons turn its pages. Before the first one lies an empty one.
class FblFoodMixerRecipePanel : public FblComponentActive, public IUserInputTap {
	int m_recipeIndex = 0; // -1: the empty page
	Ref<SpriteRenderer> m_recipeSprite;
	Ref<FblTapArea> m_buttonUp, m_buttonDown;
	SfxData m_buttonSound{"button", ""};

public:
	void Authored(Fields& f) override {
		f("m_recipeIndex", m_recipeIndex), f("m_recipeSprite", m_recipeSprite);
		f("m_buttonUp", m_buttonUp), f("m_buttonDown", m_buttonDown), f("m_buttonSound", m_buttonSound);
	}
	void InitComponent() override { LoadSprites(); }
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_buttonUp)) AdditionalRecipeIndex(1);
		else if (IsOf(pressed, m_buttonDown)) AdditionalRecipeIndex(-1);
	}

private:
	void AdditionalRecipeIndex(int delta) {
		if (!IsActive()) return;
		int pages = int(Constants::RecipesBook().size()) + 1;
		m_recipeIndex = (m_recipeIndex + 1 + delta + pages) % pages - 1;
		PlaySounds({m_buttonSound});
		LoadSprites();
	}
	void LoadSprites() {
		if (!IsActive() || !m_recipeSprite) return;
		SpritePtr page =
			m_recipeIndex < 0 ? nullptr : LoadSprite(ResourcesSpriteRecipe + std::to_string(m_recipeIndex + 1));
		if (page || m_recipeIndex < 0) m_recipeSprite->sprite = page;
	}
};

COMPONENT(FblFoodMixerSurface)
COMPONENT(FblFoodMixerRecipePanel)

} // namespace Kestrane::Fablion
