#pragma once

// Names that at most scene files use, and tables that nobody asks.

#include "engine/math.h"
#include "engine/ordered.h"
#include <vector>

namespace Kestrane::Fablion::Constants {

inline constexpr int LayerCameraMoverIndex = 3;
inline constexpr int DragLayerSortingOrder = 100;
inline constexpr int CharPanelSortingOrder = 99;
inline constexpr const char* GeneralParticlePool = "GeneralParticlePool";
inline constexpr const char* GameplayUI = "GameplayUI";
inline constexpr const char* BaseShowCaseCharacterFolder = "Showcase/Sprites/Characters";

inline constexpr const char* ColliderStoveArea = "Stove";
inline constexpr const char* ColliderWashingMachineDetergent = "DetergentPlace";
inline constexpr const char* ColliderCottonCandyStickPlace = "CottonCandyStickPlace";
inline constexpr const char* ColliderIceMachineFruitPlace = "IceFruitPlace";
inline constexpr const char* ColliderSandBeach = "SandPlace";
inline constexpr const char* DefaultWoodenDoorOpenSound = "open_wooden_door";
inline constexpr const char* DefaultSlideDoorOpenSound = "open_slide_door";
inline constexpr const char* DefaultSlideDoorCloseSound = "close_slide_door";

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

} // namespace Kestrane::Fablion::Constants
