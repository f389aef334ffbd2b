#pragma once

// The studio: a page with everybody on a tile, and a page where the chosen one stands in front of the mirror.

#include "roleplay/characters/character_data.h"
#include "roleplay/scene_controller.h"

namespace Kestrane::Fablion {

class CharacterUIController;
class CharacterUISelectionGroup;
class FblCharacter;
class FblMoveableObjectPersister;
class FblTrashPersister;

class ICharacterUIPage {
public:
	virtual ~ICharacterUIPage() = default;
	virtual void InitCharacterUIPage(CharacterUIController& controller) = 0;
	virtual void ShowPage() = 0;
	virtual void HidePage() = 0;
};

class CharacterUIController : public FblSceneController {
public:
	void Authored(Fields& f) override;
	void InitSceneController(ISceneStarter& starter) override;
	void StartSceneController(ISceneStarter& starter) override;
	void Called(const std::string& what, const std::string& with) override;

	void ToSelectionPage();
	void ToCustomizationPage();
	void ToSelectionPageAndReload(const std::string& id);
	void ToSelectionPageAndReset() { ToSelectionPageAndReload(ActiveCharID()); } // nothing is kept

	void SaveCharacter(FblCharacter& character);
	void ForgetChanges(); // what was taken off since the last save isn't thrown away
	void UpdateActiveChar(const std::string& id);
	void UpdateAllCharacterData();
	void PlaySelectedSound();

	const std::string& ActiveCharID() const;
	const CharacterUnitData* ActiveCharData() const;

	Ref<CharacterUISelectionGroup> m_group;
	SfxData m_selectedSound;

private:
	template <class Page> void Show();

	std::vector<Ref<ICharacterUIPage>> m_pages;
	Ref<FblTrashPersister> m_trashPersister;
	Ref<FblMoveableObjectPersister> m_moveableObjectPersister;
	Ref<SfxManager> m_sfxManager;
};

} // namespace Kestrane::Fablion
