#pragma once

#include "app/studio/studio.h"
#include "engine/particles.h"
#include "engine/scroll_view.h"

namespace Kestrane::Fablion {

class CharacterUIParticlePlayer;
class CharacterUISelection;

class CharacterUIPageSelection : public Component, public ICharacterUIPage {
public:
	void InitCharacterUIPage(CharacterUIController& controller) override { m_controller = &controller; }
	void ShowPage() override { Object().SetActive(true); }
	void HidePage() override { Object().SetActive(false); }

private:
	Ref<CharacterUIController> m_controller;
};

// A tile for everybody whom the people's file knows.
class CharacterUISelectionGroup : public Component {
public:
	void Authored(Fields& f) override;
	void InitCharacterUISelectionGroup(CharacterUIController& controller);
	void SetActiveChar(CharacterUISelection& tile);
	void PlayParticles();

	FblCharacter* GetCharacterByID(const std::string& id) const;
	CharactersData GetAllCharactersData() const;
	CharacterUISelection* ActiveSelection() const;
	CharacterUIController& Controller() const { return *m_controller; }

	Ref<ScrollView> m_scroller;
	Ref<CharacterUIParticlePlayer> m_selectionParticles; // may be missing
	Ref<SceneObject> m_tile;                             // the template of a tile

private:
	void AddTile(const std::string& id);

	Ref<CharacterUIController> m_controller;
	std::vector<Ref<CharacterUISelection>> m_selections;
};

// One tile. The first tap chooses who stands on it, the second one leads to the mirror.
class CharacterUISelection : public Component, public PointerHandler {
public:
	void InitCharacterUISelection(CharacterUISelectionGroup& group);
	void SelectChar();
	bool Takes(PointerEvent event) const override;
	void OnPointer(PointerData& data) override;
	void LateStep(float) override;

	FblCharacter* Character() const { return m_character; }
	const std::string& CharacterID() const;
	bool IsSelected() const;

private:
	static constexpr float m_leeway = 5; // pixels, before the list gets the finger
	Ref<CharacterUISelectionGroup> m_group;
	Ref<FblCharacter> m_character;
	Vector2 m_startDragPos;
};

// Sparks around the chosen tile.
class CharacterUIParticlePlayer : public Component {
public:
	void InitCharacterUIParticlePlayer();
	void ChangeSelection(SceneObject& selection);
	void Play();
	void Stop();

private:
	std::vector<Ref<ParticleSystem>> m_particles;
};

} // namespace Kestrane::Fablion
