#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class FblCharacter;
class FblCharacterPersister;

// Everybody who lives in this world. Those who are in the location leave for their places; the panel shows the rest.
class CharacterPool : public Component {
public:
	static const char* TemplateOf(const std::string& characterId); // of a grown-up or a child
	void BringEverybody(const FblCharacterPersister& persister);   // whom the people's file knows
	void InitCharacterPool(ISceneStarter& sceneStarter, FblGameController& controller);
	void PutInOrder(FblGameController& controller); // before and behind what they stood before and behind
	const std::vector<Ref<FblCharacter>>& PlayableCharacters() const { return m_characters; }

private:
	std::vector<Ref<FblCharacter>> m_characters;
};

} // namespace Kestrane::Fablion
