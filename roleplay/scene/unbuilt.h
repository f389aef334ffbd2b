#pragma once

#include "roleplay/model/game_data_model.h"

namespace Kestrane::Fablion {

// Holds the place of what can't be built today, as after a slip of the pen in its file. It's saved as it was, with what
// lies in it.
class FblUnbuilt : public Component {
public:
	std::vector<GameDataModel::ComponentData> m_state;
};

// The same for components alone: the object is there, but lacks them today.
class FblLeftOut : public Component {
public:
	std::vector<GameDataModel::ComponentData> m_state;
};

} // namespace Kestrane::Fablion
