#include "props/constants.h"
#include "framework/string_ext.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion::Constants {

// ---- Food

const std::vector<std::string>& ListOfIngredients() {
	static const std::vector<std::string> ingredients{"Sugar", "Flour", "Pumpkin", "MeatFish", "Broccoli",
		"CookedShrimp", "Chilli", "MeatChicken", "Mushroom", "Carrot", "WhippingCream", "MeatPatty", "Tomato",
		"CookedPasta", "MeatBeef", "Onion", "SlicedCorn", "Sausage", "BurgerTop", "BurgerBottom", "Lettuce",
		"MeltCheese", "Grape", "Ice", "MilkCartonVanilla", "Cherry", "Pear", "FlavorYellow", "GreenLemon",
		"SoftDrinkGreen", "Orange", "Strawberry", "BubbleBall", "TeaBottle", "ChocolateBar", "FlavorChoco", "Kiwi",
		"Watermelon", "RedApple", "SlicedYellowLemon", "FlavorPink", "GlassB", "GlassA", "GlassF", "BurgerBun", "Fries",
		"FriesPack", "TacoMeat", "TacoShell"};
	return ingredients;
}

std::span<const char* const> NamesOf(RecipesTitle) {
	static const char* const names[] = {"PumpkinPie", "TunaSoup", "ShrimpSoup", "ChickenSoup", "PumpkinSoup",
		"Spaggethi", "BeefSpaggethi", "SeafoodSpaggethi", "SausageSpaggethi", "WholeBurger", "CocktailD", "CocktailA",
		"CocktailK", "CocktailB", "CocktailF", "CocktailE", "CocktailH", "CocktailJ", "CocktailG", "CocktailI",
		"CocktailM", "CocktailL", "NewBurger", "FrenchFries", "Taco"};
	return names;
}

const std::vector<RecipesDetail>& RecipesBook() {
	using enum RecipesTitle;
	static const std::vector<RecipesDetail> book{
		{PumpkinPie, "Foods", {0, 1, 2}},
		{TunaSoup, "Foods", {3, 4}},
		{ShrimpSoup, "Foods", {5, 6}},
		{ChickenSoup, "Foods", {7, 8, 9}},
		{PumpkinSoup, "Foods", {2, 10}},
		{Spaggethi, "Foods", {11, 12, 13}},
		{BeefSpaggethi, "Foods", {13, 14}},
		{SeafoodSpaggethi, "Foods", {5, 13, 15}},
		{SausageSpaggethi, "Foods", {13, 16, 17}},
		{WholeBurger, "Foods", {11, 18, 19, 20, 21}},
		{CocktailD, "Drinks", {22, 23, 24, 43}},
		{CocktailA, "Drinks", {25, 26, 27, 41}},
		{CocktailK, "Drinks", {23, 28, 29, 41}},
		{CocktailB, "Drinks", {23, 24, 30, 42}},
		{CocktailF, "Drinks", {10, 23, 31, 42}},
		{CocktailE, "Drinks", {24, 32, 33, 41}},
		{CocktailH, "Drinks", {23, 34, 35, 43}},
		{CocktailJ, "Drinks", {10, 23, 36, 42}},
		{CocktailG, "Drinks", {23, 25, 29, 41}},
		{CocktailI, "Drinks", {10, 23, 37, 42}},
		{CocktailM, "Drinks", {10, 23, 38, 43}},
		{CocktailL, "Drinks", {24, 39, 40, 43}},
		{NewBurger, "Foods", {11, 44}},
		{FrenchFries, "Foods", {45, 46}},
		{Taco, "Foods", {47, 48}},
	};
	return book;
}

std::string RecipesDetail::GetPath() const {
	return m_folderPath + "/" + NamesOf(m_recipeTitle)[size_t(m_recipeTitle)];
}

bool RecipesDetail::CanBeSpawn(const std::vector<int>& ingredients) const {
	return std::ranges::all_of(
		m_listOfIngredients, [&](int wanted) { return std::ranges::find(ingredients, wanted) != ingredients.end(); });
}

// ---- Animals

const std::vector<std::string>& SmallAnimal() {
	static const std::vector<std::string> words{"dog", "cat", "fox", "rabbit", "bird"};
	return words;
}

bool IsSmallAnimal(const FblObject& obj) {
	std::string name = StringExt::ToLower(obj.Object().name);
	return std::ranges::any_of(SmallAnimal(), [&](auto& word) { return name.find(word) != std::string::npos; });
}

} // namespace Kestrane::Fablion::Constants
