#pragma once

// Names that props share, the recipe book, and which animals are small.

#include <span>
#include <string>
#include <vector>

namespace Kestrane::Fablion {

class FblObject;

namespace Constants {

// Pictures
inline constexpr const char* DrinkTexture = "DrinkTexture";
inline constexpr const char* ResourcesSprite = "Sprites/";
inline constexpr const char* DefaultCommonDrinkTexture = "Sprites/DefaultTextures/common_drink_texture";

// Tweens, played by id
inline constexpr const char* TwPourRotationName = "tw_pour_rotation";

// Places
inline constexpr const char* ColliderDeepWater = "DeepWaterPlaceColliderPart";
inline constexpr const char* ColliderChopable = "ChopablePlaceColliderPart";
inline constexpr const char* ColliderAirplane = "AirplaneColliderPart";
inline constexpr const char* ColliderDirt = "DirtColliderPart";
inline constexpr const char* AirportTicketCutterPlace = "AirportTicketCutterPlace";
inline constexpr const char* ColliderMilkBottleMachinePart = "MilkBottleMachinePart";
inline constexpr const char* ColliderGachaCoin = "GachaCoinPlaceCollider";
inline constexpr const char* ColliderCarWheel = "WheelPlaceCollider";

// Surfaces
inline constexpr const char* CookerSurface = "CookerSurfacePart";

// Sounds
inline constexpr const char* DefaultFridgeDoorOpenSound = "open_fridge";
inline constexpr const char* DefaultFridgeDoorCloseSound = "close_fridge";
inline constexpr const char* DefaultMetalDoorOpenSound = "open_metal_door";
inline constexpr const char* DefaultMetalDoorCloseSound = "close_metal_door";

enum class RecipesTitle {
	PumpkinPie,
	TunaSoup,
	ShrimpSoup,
	ChickenSoup,
	PumpkinSoup,
	Spaggethi,
	BeefSpaggethi,
	SeafoodSpaggethi,
	SausageSpaggethi,
	WholeBurger,
	CocktailD,
	CocktailA,
	CocktailK,
	CocktailB,
	CocktailF,
	CocktailE,
	CocktailH,
	CocktailJ,
	CocktailG,
	CocktailI,
	CocktailM,
	CocktailL,
	NewBurger,
	FrenchFries,
	Taco
};
std::span<const char* const> NamesOf(RecipesTitle);

struct RecipesDetail {
	RecipesTitle m_recipeTitle;
	std::string m_folderPath;
	std::vector<int> m_listOfIngredients; // places in ListOfIngredients
	std::string GetPath() const;          // "Foods/PumpkinPie"
	bool CanBeSpawn(const std::vector<int>& ingredients) const;
};
const std::vector<std::string>& ListOfIngredients();
const std::vector<RecipesDetail>& RecipesBook();

const std::vector<std::string>& SmallAnimal();
bool IsSmallAnimal(const FblObject& obj);

} // namespace Constants
} // namespace Kestrane::Fablion
