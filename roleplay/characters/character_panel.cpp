#include "roleplay/characters/character_panel.h"
#include "engine/classes.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

void CharacterPanelUI::AddChar(FblCharacter& character) {
	character.CharacterController().StandUp();
	if (std::ranges::find(m_characters, &character, &Ref<FblCharacter>::Get) == m_characters.end())
		m_characters.push_back(&character);
	// It can't show them yet, so they hop down again.
	if (auto* gravityable = character.Owner()->GetFblComponent<FblGravityable>()) gravityable->Jump();
}

COMPONENT(CharacterPanelUI)

} // namespace Kestrane::Fablion
