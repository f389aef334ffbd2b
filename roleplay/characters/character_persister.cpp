#include "roleplay/characters/character_persister.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblCharacterPersister::Init(IDataSerializer& serializer) {
	if (auto data = serializer.Load<CharacterPersisterData>(GetPath())) m_data = *data;
}

COMPONENT(FblCharacterPersister)

} // namespace Kestrane::Fablion
