#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Holds the characters that aren't in the location. There are none yet.
class CharacterPool : public Component {
public:
	void InitCharacterPool(ISceneStarter&, FblGameController&) {}
};

} // namespace Kestrane::Fablion
