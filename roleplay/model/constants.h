#pragma once

// Names and numbers that the rooms share, with each other and with the scene files.

namespace Kestrane::Fablion::Constants {

inline constexpr int LayerSurfaceIndex = 6;
inline constexpr int LayerColliderIndex = 7;
inline constexpr int LayerUserInputIndex = 8;
inline constexpr float BigObjectPartSize = 7; // area of the parts from which on a dragged object counts as big
inline constexpr float BottomGHeight = 0.1f;  // of an object's bottom box

// Layers
inline constexpr const char* LayerSurface = "Surface";
inline constexpr const char* LayerCollider = "Collider";
inline constexpr const char* LayerUserInput = "UserInput";
inline constexpr const char* LayerIgnoreRaycast = "Ignore Raycast";

// Tags. What is unsaveable is never part of a location's file.
inline constexpr const char* DrinkTextureTag = "DrinkTexture";
inline constexpr const char* NonPartTag = "NonPart";
inline constexpr const char* UnsaveableTag = "Unsaveable";

// The fixed objects of a location scene, and names of object structure
inline constexpr const char* GameContent = "GameContent";
inline constexpr const char* GameplayGroup = "GameplayGroup";
inline constexpr const char* MainCameraMover = "TapAreaCameraMover";
inline constexpr const char* NavigationGroup = "NavigationGroup";
inline constexpr const char* DragLayer = "DragLayer";
inline constexpr const char* CharacterPool = "CharacterPool";
inline constexpr const char* CharacterPanel = "CharacterPanel";
inline constexpr const char* UserTapAreaName = "TapArea";

// Paths in the resources
inline constexpr const char* BaseCharacterFolder = "Sprites/Characters";
inline constexpr const char* CharacterDefaultJSONLoadPath = "JSON/Characters/DefaultCharDesign";
inline constexpr const char* ResourceSceneData = "JSON/SceneData/";
inline constexpr const char* ResourceObjects = "Prefabs/Objects/"; // templates of what is made while playing
inline constexpr const char* ResourceClonedObjects = "Prefabs/ClonedGameObjects/"; // + location + "/" + name

// Tweens of objects, played by id
inline constexpr const char* TwDragRotationName = "tw_drag_rotation";
inline constexpr const char* TwEndDragRotationName = "tw_end_drag_rotation";
inline constexpr const char* TwDrinkRotationName = "tw_drink_rotation";
inline constexpr const char* TwEndDrinkRotationName = "tw_end_drink_rotation";
inline constexpr const char* TwDragScaleUpName = "tw_drag_scale_up";
inline constexpr const char* TwDragScaleDownName = "tw_drag_scale_down";
inline constexpr const char* TwGravityScaleDownName = "tw_gravity_scale_down";
inline constexpr const char* TwGravityRotationName = "tw_gravity_rotation";
inline constexpr const char* TwDestroyScaleDown = "tw_destroy_scale_down";
inline constexpr const char* TwWaterSurfaceFloating = "tw_water_surface_floating";
inline constexpr const char* TwOuterSpaceFloating = "tw_outer_space_floating";
inline constexpr const char* TwSmallJump = "tw_small_jump";
inline constexpr const char* TwGrowPlantGrowScale = "tw_grow_plant_scale_up";

// Collider parts, by which places and body parts are recognised
inline constexpr const char* ColliderLeftHandName = "HandLeftCollider";
inline constexpr const char* ColliderRightHandName = "HandRightCollider";
inline constexpr const char* ColliderPlaceMouthEatName = "MouthEat";
inline constexpr const char* ColliderPlaceChair = "ChairPlaceColliderPart";
inline constexpr const char* ColliderBedVertical = "BedVerPlaceColliderPart";
inline constexpr const char* ColliderCharPanel = "CharPanelPlaceColliderPart";
inline constexpr const char* ColliderGarbage = "GarbageColliderPart";
inline constexpr const char* ColliderPlaceMouthName = "Mouth";
inline constexpr const char* HatPlace = "HatPlace";
inline constexpr const char* ColliderOuterBodyName = "OuterBodyCollider";
inline constexpr const char* HatBrim = "Brim";
inline constexpr const char* ColliderEyeGlassPlace = "EyeGlassPlace";
inline constexpr const char* ColliderMaskFace = "FaceMaskPlace";
inline constexpr const char* ColliderSpecialSuitPlace = "SpecialSuitPlace";

// Surfaces
inline constexpr const char* SurfaceColliderName = "SurfaceCol";
inline constexpr const char* SurfaceWater = "WaterSurface";
inline constexpr const char* MudSurface = "MudSurface";

// Sounds
inline constexpr const char* DefaultStartDragSound = "start_drag";
inline constexpr const char* DefaultLandedSound = "landed";
inline constexpr const char* DefaultLandedLowSound = "landed_low";
inline constexpr const char* DefaultLandedWaterSound = "water_splash";
inline constexpr const char* DefaultGameNavigatioTapSound = "ui_tap";
inline constexpr const char* DefaultStickedSound = "stickable";
inline constexpr const char* DefaultEatSound = "eat";
inline constexpr const char* DefaultDrinkSound = "drink";

void NameLayers(); // so that scene files can say "Surface"

} // namespace Kestrane::Fablion::Constants
