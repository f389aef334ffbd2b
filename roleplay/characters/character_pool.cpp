#include "roleplay/characters/character_pool.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

const char* CharacterPool::TemplateOf(const std::string& characterId) {
	return characterId.starts_with("adult") ? "Prefabs/Objects/People/Adult" : "Prefabs/Objects/People/Child";
}

void CharacterPool::BringEverybody(const FblCharacterPersister& persister) {
	for (auto& [id, data] : persister.GetSavedData()) {
		SceneObject* body = LoadTemplate(TemplateOf(id));
		if (!body) continue;
		SceneObject& person = Clone(*body, &Object());
		person.name = id;
		person.Get<FblCharacter>()->m_charId = id;
	}
}

void CharacterPool::InitCharacterPool(ISceneStarter& sceneStarter, FblGameController& controller) {
	for (FblCharacter* character : controller.AllCharactersInScene())
		if (character->Object().Parent() == &Object()) m_characters.push_back(character);
	for (FblCharacter* character : m_characters) character->SetView(sceneStarter, controller);
}

COMPONENT(CharacterPool)

} // namespace Kestrane::Fablion
