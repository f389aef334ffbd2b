#pragma once

#include "app/studio/studio.h"

namespace Kestrane::Fablion {

class CharacterUICustomization;
class FblUIButtonGroup;

// The mirror, with a wardrobe for grown-ups and one for children.
class CharacterUIPageCustomization : public Component, public ICharacterUIPage {
public:
	void Authored(Fields& f) override;
	void InitCharacterUIPage(CharacterUIController& controller) override;
	void ShowPage() override;
	void HidePage() override;

private:
	void ShowSection(SceneObject* section, FblUIButtonGroup* buttons, bool isShown);

	Ref<CharacterUIController> m_controller;
	Ref<SceneObject> m_adultSection, m_kidSection;
	Ref<FblUIButtonGroup> m_adultButtonGroup, m_kidButtonGroup; // the tabs; seen with their section
	Ref<CharacterUICustomization> m_adultCustomization, m_kidCustomization;
};

// Holds the figure that is dressed: one for all grown-ups, one for all children.
class CharacterUICustomization : public Component {
public:
	void InitCharacterUICustomization(CharacterUIController& controller);
	void LoadCharacter(const std::string& id);
	FblCharacter* Character() const { return m_character; }

private:
	Ref<FblCharacter> m_character;
};

} // namespace Kestrane::Fablion
