#include "engine/classes.h"
#include "roleplay/characters/character_pool.h"

namespace Kestrane::Fablion {

COMPONENT(CharacterPool)

COMPONENTS(RegisterCharacters, CharacterPanelUI, CharacterPool, FblCharacter, FblCharacterPersister)

} // namespace Kestrane::Fablion
