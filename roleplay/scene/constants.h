#pragma once

// Names and numbers that many props share, and the tables of what there is: places, recipes, animals.

#include "engine/math.h"
#include "engine/ordered.h"
#include <span>
#include <vector>

namespace Kestrane::Fablion {

class FblObject;

namespace Constants {

inline constexpr int LayerCameraMoverIndex = 3;
inline constexpr int LayerSurfaceIndex = 6;
inline constexpr int LayerColliderIndex = 7;
inline constexpr int LayerUserInputIndex = 8;
inline constexpr int DragLayerSortingOrder = 100;
inline constexpr int CharPanelSortingOrder = 99;
inline constexpr float BigObjectPartSize = 7; // area of the parts from which on a dragged object counts as big
inline constexpr float BottomGHeight = 0.1f;  // of an object's bottom box
inline constexpr float TwStickMoveDefaultDuration = 0.22f;
inline constexpr int MINIMAL_AGE = 18; // whom the parental gate takes for a parent
inline constexpr int MAXIMUM_AGE = 100;

// Layers
inline constexpr const char* LayerSurface = "Surface";
inline constexpr const char* LayerCollider = "Collider";
inline constexpr const char* LayerUserInput = "UserInput";
inline constexpr const char* LayerIgnoreRaycast = "Ignore Raycast";

// Tags. What is unsaveable is never part of a location's file.
inline constexpr const char* CharacterTag = "Character";
inline constexpr const char* DrinkTextureTag = "DrinkTexture";
inline constexpr const char* CameraFlashTag = "CameraFlash";
inline constexpr const char* NonPartTag = "NonPart";
inline constexpr const char* UnsaveableTag = "Unsaveable";

// The fixed objects of a location scene, and names of object structure
inline constexpr const char* GameContent = "GameContent";
inline constexpr const char* GameplayGroup = "GameplayGroup";
inline constexpr const char* MainCameraMover = "TapAreaCameraMover";
inline constexpr const char* NavigationGroup = "NavigationGroup";
inline constexpr const char* DragLayer = "DragLayer";
inline constexpr const char* GeneralParticlePool = "GeneralParticlePool";
inline constexpr const char* CharacterPool = "CharacterPool";
inline constexpr const char* CharacterPanel = "CharacterPanel";
inline constexpr const char* GameplayUI = "GameplayUI";
inline constexpr const char* UserTapAreaName = "TapArea";
inline constexpr const char* DrinkTexture = "DrinkTexture";

// Paths in the resources; the last one is the folder of location files among the saved ones
inline constexpr const char* ResourcesSprite = "Sprites/";
inline constexpr const char* BaseCharacterFolder = "Sprites/Characters";
inline constexpr const char* BaseShowCaseCharacterFolder = "Showcase/Sprites/Characters";
inline constexpr const char* DefaultDrinkTexturePath = "Sprites/DefaultTextures/";
inline constexpr const char* DefaultCommonDrinkTexture = "Sprites/DefaultTextures/common_drink_texture";
inline constexpr const char* ResourcesSpriteRecipe = "Sprites/Recipes/recipe";
inline constexpr const char* CharacterDefaultJSONLoadPath = "JSON/Characters/DefaultCharDesign";
inline constexpr const char* CharacterDefaultSceneData = "JSON/Characters/DefaultCharacterScene";
inline constexpr const char* ResourceSceneData = "JSON/SceneData/";
inline constexpr const char* ResourceObjects = "Prefabs/Objects/"; // templates of what is made while playing
inline constexpr const char* ResourceClonedObjects = "Prefabs/ClonedGameObjects/"; // + location + "/" + name
inline constexpr const char* SceneDataFolderName = "SceneData/";

// Tweens of objects, played by id
inline constexpr const char* TwDragRotationObjName = "tw_drag_rotation_object";
inline constexpr const char* TwDragRotationName = "tw_drag_rotation";
inline constexpr const char* TwEndDragRotationName = "tw_end_drag_rotation";
inline constexpr const char* TwDrinkRotationName = "tw_drink_rotation";
inline constexpr const char* TwEndDrinkRotationName = "tw_end_drink_rotation";
inline constexpr const char* TwDrinkRefillName = "tw_drink_refill";
inline constexpr const char* TwEndDrinkRefillName = "tw_end_drink_refill";
inline constexpr const char* TwDrinkPourName = "tw_drink_pour";
inline constexpr const char* TwEndDrinkPourName = "tw_end_drink_pour";
inline constexpr const char* TwDragScaleUpName = "tw_drag_scale_up";
inline constexpr const char* TwDragScaleDownName = "tw_drag_scale_down";
inline constexpr const char* TwGravityScaleDownName = "tw_gravity_scale_down";
inline constexpr const char* TwGravityRotationName = "tw_gravity_rotation";
inline constexpr const char* TwDestroyScaleDown = "tw_destroy_scale_down";
inline constexpr const char* TwWaterSurfaceFloating = "tw_water_surface_floating";
inline constexpr const char* TwOuterSpaceFloating = "tw_outer_space_floating";
inline constexpr const char* TwSmallJump = "tw_small_jump";
inline constexpr const char* TwGrowPlantGrowScale = "tw_grow_plant_scale_up";
inline constexpr const char* TwPourRotationName = "tw_pour_rotation";
inline constexpr const char* TwEndPourRotationName = "tw_end_pour_rotation";

// Collider parts, by which places and body parts are recognised
inline constexpr const char* ColliderLeftHandName = "HandLeftCollider";
inline constexpr const char* ColliderRightHandName = "HandRightCollider";
inline constexpr const char* ColliderOuterBodyName = "OuterBodyCollider";
inline constexpr const char* ColliderPlaceMouthEatName = "MouthEat";
inline constexpr const char* ColliderPlaceDrinkRefillerMachine = "DrinkRefillerMachine";
inline constexpr const char* ColliderPlaceChair = "ChairPlaceColliderPart";
inline constexpr const char* ColliderPlaceDrink = "DrinkPlaceColliderPart";
inline constexpr const char* ColliderBedHorizontalLeft = "BedHorLeftPlaceColliderPart";
inline constexpr const char* ColliderBedHorizontalRight = "BedHorRightPlaceColliderPart";
inline constexpr const char* ColliderBedVertical = "BedVerPlaceColliderPart";
inline constexpr const char* ColliderDeepWater = "DeepWaterPlaceColliderPart";
inline constexpr const char* ColliderPathMover = "PathMoverPlaceColliderPart";
inline constexpr const char* ColliderCharPanel = "CharPanelPlaceColliderPart";
inline constexpr const char* ColliderGarbage = "GarbageColliderPart";
inline constexpr const char* ColliderChopable = "ChopablePlaceColliderPart";
inline constexpr const char* ColliderPizza = "PizzaColliderPart";
inline constexpr const char* ColliderSprayPaint = "SprayPaintColliderPart";
inline constexpr const char* ColliderVerticalPlatePlace = "VerticalPlatePlacePart";
inline constexpr const char* ColliderYogaStandPosePlace = "YogaStandPosePlacePart";
inline constexpr const char* ColliderYogaSitPosePlace = "YogaSitPosePlacePart";
inline constexpr const char* ColliderTreadmillPlace = "TreadmillColliderPart";
inline constexpr const char* ColliderPlaceBodyName = "Body";
inline constexpr const char* ColliderPlaceMouthName = "Mouth";
inline constexpr const char* ColliderPhotoMachine = "PhotoMachineColliderPart";
inline constexpr const char* ColliderFilmTray = "FilmTrayColliderPart";
inline constexpr const char* ColliderPaintBucket = "PaintBucketColliderPart";
inline constexpr const char* ColliderCement = "CementColliderPart";
inline constexpr const char* ColliderAirplane = "AirplaneColliderPart";
inline constexpr const char* ColliderDirt = "DirtColliderPart";
inline constexpr const char* ColliderCleaningTrigger = "CleaningColliderTriggerPart";
inline constexpr const char* ColliderCleaningSubmit = "CleaningColliderSubmitPart";
inline constexpr const char* ColliderOuterSpace = "OuterSpacePart";
inline constexpr const char* ColliderStoveArea = "Stove";
inline constexpr const char* ColliderSkewerArea = "SkewerPlace";
inline constexpr const char* ColliderWearArea = "WearArea";
inline constexpr const char* HatBrim = "Brim";
inline constexpr const char* ColliderEyeGlassPlace = "EyeGlassPlace";
inline constexpr const char* ColliderMaskFace = "FaceMaskPlace";
inline constexpr const char* ColliderCameraPlace = "CameraPlace";
inline constexpr const char* ColliderWashingMachineDetergent = "DetergentPlace";
inline constexpr const char* ColliderCandleLiquid = "CandleLiquidPlace";
inline constexpr const char* ColliderPrinterPaper = "PrinterPaperPlace";
inline constexpr const char* ColliderPrinterShirtPlace = "PrinterMachineShirtPlace";
inline constexpr const char* ShredderPlace = "ShredderPlacePart";
inline constexpr const char* AirportTicketPlace = "AirportTicketMachinePlace";
inline constexpr const char* AirportTicketCutterPlace = "AirportTicketCutterPlace";
inline constexpr const char* ColliderSpecialSuitPlace = "SpecialSuitPlace";
inline constexpr const char* ColliderCottonCandyHole = "CottonCandyHole";
inline constexpr const char* ColliderCottonCandyStickPlace = "CottonCandyStickPlace";
inline constexpr const char* ColliderAnimalMilkingPart = "AnimalMilkingPart";
inline constexpr const char* ColliderMilkBottleMachinePart = "MilkBottleMachinePart";
inline constexpr const char* ColliderIceMachineFruitPlace = "IceFruitPlace";
inline constexpr const char* ColliderSandBeach = "SandPlace";
inline constexpr const char* ColliderSandBeachBucket = "SandBucketCollider";
inline constexpr const char* ColliderBalloonRepairPlace = "Scratch";
inline constexpr const char* ColliderPuzzlePlaceJigsaw = "PuzzlePlaceJigsaw";
inline constexpr const char* ColliderWaffleMachine = "WaffleMachineArea";
inline constexpr const char* ColliderGachaCoin = "GachaCoinPlaceCollider";

// Surfaces
inline constexpr const char* SurfaceColliderName = "SurfaceCol";
inline constexpr const char* SurfaceStandArea = "StandArea";
inline constexpr const char* SurfaceWater = "WaterSurface";
inline constexpr const char* ShallowWaterSurface = "WaterShallowSurface";
inline constexpr const char* MudSurface = "MudSurface";
inline constexpr const char* CookerSurface = "CookerSurfacePart";

// Sounds
inline constexpr const char* DefaultStartDragSound = "start_drag";
inline constexpr const char* DefaultLandedSound = "landed";
inline constexpr const char* DefaultLandedLowSound = "landed_low";
inline constexpr const char* DefaultLandedWaterSound = "water_splash";
inline constexpr const char* DefaultGameNavigatioTapSound = "ui_tap";
inline constexpr const char* DefaultStickedSound = "stickable";
inline constexpr const char* DefaultEatSound = "eat";
inline constexpr const char* DefaultDrinkSound = "drink";
inline constexpr const char* DefaultFridgeDoorOpenSound = "open_fridge";
inline constexpr const char* DefaultFridgeDoorCloseSound = "close_fridge";
inline constexpr const char* DefaultWoodenDoorOpenSound = "open_wooden_door";
inline constexpr const char* DefaultMetalDoorOpenSound = "open_metal_door";
inline constexpr const char* DefaultMetalDoorCloseSound = "close_metal_door";
inline constexpr const char* DefaultSlideDoorOpenSound = "open_slide_door";
inline constexpr const char* DefaultSlideDoorCloseSound = "close_slide_door";

void NameLayers(); // so that scene files can say "Surface"

struct SceneData {
	std::string m_name; // the location's id, lower case
	std::string m_id;   // three letters, which lead the names of its own objects
	std::string m_voiceOver = {};
};
const std::vector<SceneData>& Scenes();
bool IsSceneExist(const std::string& sceneName); // and is built; in any case. Doors and the map ask here
// Throws when there is no such location: only for the authoring side.
const std::string& GetSceneID(const std::string& sceneName);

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
const OrderedMap<std::string, Color32>& FruitDictionary();

struct MusicInstrumentData {
	std::string m_name;
	bool m_isWindInstrument;
};
const std::vector<MusicInstrumentData>& MusicInstruments();

struct AnimalsData {
	std::string m_name;
	bool m_clothing, m_otherAnimalSfx;
};
const std::vector<AnimalsData>& Animals();
const std::vector<std::string>& SmallAnimal();
bool IsSmallAnimal(const FblObject& obj);

const std::vector<int>& HairGirlTypes();

} // namespace Constants
} // namespace Kestrane::Fablion
