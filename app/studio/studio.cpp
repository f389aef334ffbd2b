#include "app/studio/studio.h"
#include "app/scene_transition_manager.h"
#include "app/studio/dressing_page.h"
#include "app/studio/people_page.h"
#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/moveable_object_persister.h"
#include "roleplay/scene/persister.h"
#include "roleplay/scene/trash_persister.h"

namespace Kestrane::Fablion {

void CharacterUIController::Authored(Fields& f) {
	FblSceneController::Authored(f);
	f("m_group", m_group), f("m_selectedSound", m_selectedSound);
}

// ---- The scene comes up

void CharacterUIController::InitSceneController(ISceneStarter& starter) {
	FblSceneController::InitSceneController(starter);
	m_sfxManager = starter.Engine()->GetSystem<AudioSystem>()->GetManager<SfxManager>();
	m_trashPersister = GamePersister()->GetPersister<FblTrashPersister>();
	m_moveableObjectPersister = GamePersister()->GetPersister<FblMoveableObjectPersister>();
	FblGamePersister()->SetScene("CharacterCustomization");

	for (auto* page : m_gameContent->GetAllBelow<ICharacterUIPage>()) m_pages.push_back(page);
	for (ICharacterUIPage* page : m_pages) page->InitCharacterUIPage(*this);
	m_group->InitCharacterUISelectionGroup(*this);
	m_trashPersister->LoadTrash();
}

void CharacterUIController::StartSceneController(ISceneStarter& starter) {
	FblSceneController::StartSceneController(starter);
	if (auto* transitions = starter.Engine()->GetSystem<SceneTransition::SceneTransitionManager>())
		transitions->OnSceneReady();
}

void CharacterUIController::Called(const std::string& what, const std::string& with) {
	if (what == "ToSelectionPageAndReset") ToSelectionPageAndReset();
	if (what == "UpdateActiveChar") UpdateActiveChar(with);
	if (what == "UpdateAllCharacterData") UpdateAllCharacterData();
}

// ---- From page to page

template <class Page> void CharacterUIController::Show() {
	for (ICharacterUIPage* page : m_pages) {
		if (dynamic_cast<Page*>(page)) page->ShowPage();
		else page->HidePage();
	}
}

void CharacterUIController::ToCustomizationPage() {
	ForgetChanges();
	Show<CharacterUIPageCustomization>();
}

void CharacterUIController::ToSelectionPage() {
	Show<CharacterUIPageSelection>();
	m_group->PlayParticles();
}

void CharacterUIController::ToSelectionPageAndReload(const std::string& id) {
	if (FblCharacter* character = m_group->GetCharacterByID(id)) character->View()->LoadCharacterView(id);
	ToSelectionPage();
}

// ---- What is kept

const std::string& CharacterUIController::ActiveCharID() const { return CharacterPersister()->GetActiveCharID(); }
const CharacterUnitData* CharacterUIController::ActiveCharData() const {
	return CharacterPersister()->GetActiveCharData();
}

// All of it or nothing: a hat that was taken off is thrown away, and a new one has a number that nobody gets again.
void CharacterUIController::SaveCharacter(FblCharacter& character) {
	IDataSerializer& serializer = GamePersister()->Serializer();
	serializer.SaveTogether([&] {
		CharacterPersister()->SaveCharacterData(character.m_charId, character.View()->GetCharacterUnitData());
		m_trashPersister->SaveTrash();
		m_moveableObjectPersister->Save(serializer);
		FblPersister()->Save();
	});
}

void CharacterUIController::ForgetChanges() { m_trashPersister->LoadTrash(); }

void CharacterUIController::UpdateActiveChar(const std::string& id) { CharacterPersister()->SetActiveCharID(id); }

void CharacterUIController::UpdateAllCharacterData() {
	CharacterPersister()->SaveAllCharacterData(m_group->GetAllCharactersData());
}

void CharacterUIController::PlaySelectedSound() { m_sfxManager->PlaySound({m_selectedSound}); }

COMPONENT(CharacterUIController)

} // namespace Kestrane::Fablion
