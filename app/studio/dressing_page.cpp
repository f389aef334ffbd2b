#include "app/studio/dressing_page.h"
#include "app/studio/wardrobe.h"
#include "app/ui_button.h"
#include "engine/classes.h"
#include "engine/world.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"

namespace Kestrane::Fablion {

void CharacterUIPageCustomization::Authored(Fields& f) {
	f("m_adultSection", m_adultSection), f("m_kidSection", m_kidSection);
	f("m_adultButtonGroup", m_adultButtonGroup), f("m_kidButtonGroup", m_kidButtonGroup);
}

void CharacterUIPageCustomization::InitCharacterUIPage(CharacterUIController& controller) {
	m_controller = &controller;
	auto init = [&](SceneObject* section, FblUIButtonGroup* buttons) -> CharacterUICustomization* {
		auto* customization = section ? section->Get<CharacterUICustomization>() : nullptr;
		if (!customization) return nullptr;
		customization->InitCharacterUICustomization(controller);
		auto* wardrobe = buttons ? buttons->Object().GetAbove<CharacterUIWardrobe>() : nullptr;
		if (wardrobe && customization->Character()) wardrobe->Fill(*customization->Character());
		return customization;
	};
	m_adultCustomization = init(m_adultSection, m_adultButtonGroup);
	m_kidCustomization = init(m_kidSection, m_kidButtonGroup);
}

void CharacterUIPageCustomization::ShowPage() {
	Object().SetActive(true);
	const std::string& id = m_controller->ActiveCharID();
	bool isAdult = id.starts_with("adult");
	ShowSection(m_adultSection, m_adultButtonGroup, isAdult);
	ShowSection(m_kidSection, m_kidButtonGroup, !isAdult);
	if (auto* customization = (isAdult ? m_adultCustomization : m_kidCustomization).Get())
		customization->LoadCharacter(id);
}

void CharacterUIPageCustomization::HidePage() {
	Object().SetActive(false);
	ShowSection(m_adultSection, m_adultButtonGroup, false);
	ShowSection(m_kidSection, m_kidButtonGroup, false);
}

void CharacterUIPageCustomization::ShowSection(SceneObject* section, FblUIButtonGroup* buttons, bool isShown) {
	if (section) section->SetActive(isShown);
	auto* wardrobe = buttons ? buttons->Object().GetAbove<CharacterUIWardrobe>() : nullptr;
	if (wardrobe) wardrobe->Object().SetActive(isShown);
	if (buttons && isShown) buttons->BroadcastButtonEvent();
}

// ---- Who is dressed

void CharacterUICustomization::InitCharacterUICustomization(CharacterUIController&) {
	m_character = Object().GetBelow<FblCharacter>();
}

void CharacterUICustomization::LoadCharacter(const std::string& id) {
	if (m_character) m_character->View()->LoadCharacterView(id);
}

// ---- The buttons beside the mirror

class CharacterUIResetChar : public FblComponentActive {
public:
	Ref<FblCharacter> m_adult, m_kid;
	BaseReceiverEv m_onResetEvent;

	void Authored(Fields& f) override { f("m_adult", m_adult), f("m_kid", m_kid), f("m_onResetEvent", m_onResetEvent); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (m_onResetEvent.Matches(ev, scope)) ResetCharacter();
		return false;
	}

	void ResetCharacter() {
		for (FblCharacter* character : {m_adult.Get(), m_kid.Get()}) {
			if (!character || !character->Object().IsActive()) continue;
			if (auto* studio = dynamic_cast<CharacterUIController*>(SceneController())) studio->ForgetChanges();
			return character->View()->ResetCharacterDesign();
		}
	}
};

class CharacterUISaveCustomization : public FblComponentActive {
public:
	std::vector<Ref<FblCharacter>> m_targetSaveCharacter;
	BaseReceiverEv m_onSaveEvent;

	void Authored(Fields& f) override {
		f("m_targetSaveCharacter", m_targetSaveCharacter), f("m_onSaveEvent", m_onSaveEvent);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!m_onSaveEvent.Matches(ev, scope)) return false;
		SaveCharacter();
		return true;
	}

	void SaveCharacter() {
		for (FblCharacter* character : m_targetSaveCharacter)
			if (character && character->Object().IsActive()) return Save(*character);
	}

protected:
	virtual void Save(FblCharacter& shown) {
		auto* studio = dynamic_cast<CharacterUIController*>(SceneController());
		if (!studio) return;
		studio->SaveCharacter(shown);
		studio->ToSelectionPageAndReload(shown.m_charId);
	}
};

// Keeps only the look, and goes on to a scene where it's tried out. Unused so far: for whoever builds that scene.
class TemporaryCharacterUISaveCustomization : public CharacterUISaveCustomization {
	void Save(FblCharacter& shown) override {
		SceneController()->CharacterPersister()->SaveCharacterData(
			shown.m_charId, shown.View()->GetCharacterUnitData());
		World::Current().LoadScene("TemporaryScene");
	}
};

COMPONENT(CharacterUIPageCustomization)
COMPONENT(CharacterUICustomization)
COMPONENT(CharacterUIResetChar)
COMPONENT(CharacterUISaveCustomization)
COMPONENT(TemporaryCharacterUISaveCustomization)

} // namespace Kestrane::Fablion
