#include "roleplay/characters/character_pool.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include <map>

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

// From back to front: the place of each one counts those who stood further back. Some may have left since, so nobody
// comes before what stands nearer.
void CharacterPool::PutInOrder(FblGameController& controller) {
	std::multimap<int, FblObject*> people;
	for (FblCharacter* character : m_characters) {
		const CharacterUnitData* saved = controller.CharacterPersister()->GetUnitDataByID(character->m_charId);
		if (saved && !character->IsInsidePanel() && character->CurrentScene == controller.GameSceneName())
			people.emplace(saved->m_sceneData.m_siblingIndex, character->Owner());
	}
	for (auto& [index, person] : people) {
		auto* there = person->Parenting().GetUnmoveColliderPart();
		bool isStanding = there && !there->GetUnmoveCollideableData()->m_isWaterSurface;
		int last = isStanding
			? FblLayerController::GetIndexInParentBasedOnBottom(person->WorldBottomPos().y, there->Object(), person)
			: index;
		controller.GetLayerController().SetSiblingIndex(*person, std::min(index, last));
	}
}

COMPONENT(CharacterPool)

} // namespace Kestrane::Fablion
