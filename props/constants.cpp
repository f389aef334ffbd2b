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

const OrderedMap<std::string, Color32>& FruitDictionary() {
	static const OrderedMap<std::string, Color32> colors = [] {
		OrderedMap<std::string, Color32> map;
		map["RedApple"] = {255, 34, 66, 255};
		map["GreenApple"] = {156, 211, 75, 255};
		map["Orange"] = {254, 184, 63, 255};
		map["Strawberry"] = {255, 85, 85, 255};
		map["Watermelon"] = {255, 8, 8, 255};
		map["Kiwi"] = {164, 115, 68, 255};
		map["Lemon"] = {255, 238, 78, 255};
		map["Dragonfruit"] = {235, 47, 102, 255};
		map["Banana"] = {255, 250, 35, 255};
		map["Pear"] = {255, 190, 0, 255};
		map["Cherry"] = {204, 26, 2, 255};
		map["Mango"] = {255, 217, 0, 255};
		map["Pumpkin"] = {238, 159, 65, 255};
		map["Tomato"] = {255, 95, 64, 255};
		map["Peach"] = {255, 198, 31, 255};
		map["Raspberries"] = {227, 32, 40, 255};
		map["Grape"] = {186, 50, 160, 255};
		map["Corn"] = {252, 211, 36, 255};
		map["Olive"] = {131, 145, 11, 255};
		map["Lecttuce"] = {188, 243, 49, 255};
		map["Broccoli"] = {57, 127, 40, 255};
		map["Carrot"] = {245, 137, 5, 255};
		map["Onion"] = {254, 58, 191, 255};
		map["Mushroom"] = {255, 239, 216, 255};
		map["Pepper"] = {225, 42, 25, 255};
		map["Basil"] = {140, 196, 80, 255};
		return map;
	}();
	return colors;
}

// ---- Music and animals

const std::vector<MusicInstrumentData>& MusicInstruments() {
	static const std::vector<MusicInstrumentData> instruments{{"guitaracoustic", false}, {"guitarelectric", false},
		{"harp", false}, {"saxophone", true}, {"trumpet", true}, {"clarinet", true}, {"triangle", false},
		{"xylophone", false}};
	return instruments;
}

const std::vector<AnimalsData>& Animals() {
	static const std::vector<AnimalsData> animals{{"Dog", true, false}, {"Fish", false, true}, {"Cat", true, false},
		{"Bird", false, false}, {"Rabbit", true, true}, {"Mouse", false, false}, {"Bug", false, true},
		{"Mantis", false, true}, {"Worm", false, true}, {"Snail", false, true}, {"Butterfly", false, true},
		{"Hedgehog", false, true}, {"Chicken", false, false}, {"Duck", false, false}, {"Octopus", false, true},
		{"Pig", true, false}, {"Hamster", false, true}, {"Iguana", false, true}, {"Squirrel", false, true},
		{"Mole", true, false}, {"Sloth", true, true}, {"Bee", false, true}, {"Camel", true, true},
		{"Horse", true, false}, {"Cow", true, false}, {"Goat", true, false}, {"Deer", true, true},
		{"Turtle", false, true}, {"Spider", false, true}, {"Ant", false, true}, {"Fly", false, true},
		{"Swan", false, true}, {"MonsterCreepy", false, false}, {"MonsterMagical", false, false},
		{"Unicorn", false, false}, {"Rhino", true, true}, {"Monkey", true, false}, {"Elephant", true, false},
		{"Lion", true, true}, {"Zebra", true, false}, {"Gorilla", true, false}, {"Snake", false, true},
		{"Ostrich", false, true}, {"Giraffe", true, true}, {"Fox", false, true}, {"Bear", true, true},
		{"Racoon", true, true}, {"Skunk", false, true}, {"Frog", false, false}};
	return animals;
}

const std::vector<std::string>& SmallAnimal() {
	static const std::vector<std::string> words{"dog", "cat", "fox", "rabbit", "bird"};
	return words;
}

bool IsSmallAnimal(const FblObject& obj) {
	std::string name = StringExt::ToLower(obj.Object().name);
	return std::ranges::any_of(SmallAnimal(), [&](auto& word) { return name.find(word) != std::string::npos; });
}

} // namespace Kestrane::Fablion::Constants
