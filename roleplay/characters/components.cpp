#include "engine/classes.h"
#include "roleplay/characters/character_pool.h"

namespace Kestrane::Fablion {

COMPONENT(CharacterPool)

#define LIST(X) X(CharacterPanelUI) X(CharacterPool) X(FblCharacter) X(FblCharacterPersister)
COMPONENTS(RegisterCharacters, LIST)
#undef LIST

} // namespace Kestrane::Fablion
