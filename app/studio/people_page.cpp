#include "app/studio/people_page.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/characters/character_pool.h"

namespace Kestrane::Fablion {

// ---- All tiles

void CharacterUISelectionGroup::Authored(Fields& f) {
	f("m_scroller", m_scroller), f("m_selectionParticles", m_selectionParticles), f("m_tile", m_tile);
}

void CharacterUISelectionGroup::InitCharacterUISelectionGroup(CharacterUIController& controller) {
	m_controller = &controller;
	for (auto& [id, data] : controller.CharacterPersister()->GetSavedData()) AddTile(id);
	if (!m_selectionParticles) return;
	m_selectionParticles->InitCharacterUIParticlePlayer();
	if (CharacterUISelection* active = ActiveSelection()) m_selectionParticles->ChangeSelection(active->Object());
}

void CharacterUISelectionGroup::AddTile(const std::string& id) {
	SceneObject* body = LoadTemplate(CharacterPool::TemplateOf(id));
	if (!body || !m_tile) return;
	SceneObject& tile = Clone(*m_tile, &Object());
	SceneObject& person = Clone(*body, &tile);
	person.name = id;
	FblCharacter& character = *person.Get<FblCharacter>();
	character.m_charId = id;
	person.Get<FblCharacterView>()->m_isForUI = true;
	constexpr float scale = 0.65f * 60, ground = -70; // of the tile's picture
	person.SetLocalScale({scale, scale, 1});
	person.SetLocalPosition(Vector2{0, ground - person.FindChild("Bottom")->LocalPosition().y * scale});
	auto* selection = tile.Get<CharacterUISelection>();
	selection->InitCharacterUISelection(*this);
	m_selections.push_back(selection);
}

void CharacterUISelectionGroup::SetActiveChar(CharacterUISelection& tile) {
	m_controller->UpdateActiveChar(tile.CharacterID());
	if (m_selectionParticles) m_selectionParticles->ChangeSelection(tile.Object());
}

void CharacterUISelectionGroup::PlayParticles() {
	if (m_selectionParticles) m_selectionParticles->Play();
}

FblCharacter* CharacterUISelectionGroup::GetCharacterByID(const std::string& id) const {
	for (CharacterUISelection* tile : m_selections)
		if (tile->CharacterID() == id) return tile->Character();
	return nullptr;
}

CharactersData CharacterUISelectionGroup::GetAllCharactersData() const {
	CharactersData all;
	for (CharacterUISelection* tile : m_selections)
		all[tile->CharacterID()] = tile->Character()->View()->GetCharacterUnitData();
	return all;
}

CharacterUISelection* CharacterUISelectionGroup::ActiveSelection() const {
	for (CharacterUISelection* tile : m_selections)
		if (tile->IsSelected()) return tile;
	return nullptr;
}

// ---- One tile

void CharacterUISelection::InitCharacterUISelection(CharacterUISelectionGroup& group) {
	m_group = &group;
	m_character = Object().GetBelow<FblCharacter>();
}

const std::string& CharacterUISelection::CharacterID() const { return m_character->m_charId; }
bool CharacterUISelection::IsSelected() const { return CharacterID() == m_group->Controller().ActiveCharID(); }

void CharacterUISelection::LateStep(float) {
	if (auto* pictures = Object().Get<Button>()) pictures->isSelected = m_group && IsSelected();
}

void CharacterUISelection::SelectChar() {
	m_group->Controller().PlaySelectedSound();
	if (IsSelected()) return m_group->Controller().ToCustomizationPage();
	m_group->SetActiveChar(*this);
}

bool CharacterUISelection::Takes(PointerEvent event) const {
	return event != PointerEvent::Down && event != PointerEvent::Up;
}

void CharacterUISelection::OnPointer(PointerData& data) {
	if (data.event == PointerEvent::Click) SelectChar();
	if (data.event == PointerEvent::BeginDrag) m_startDragPos = data.position;
	if (data.event == PointerEvent::EndDrag) m_startDragPos = {};
	if (data.event != PointerEvent::Drag || (data.position - m_startDragPos).Length() < m_leeway) return;
	data.handOver = m_group->m_scroller;
}

// ---- Sparks

void CharacterUIParticlePlayer::InitCharacterUIParticlePlayer() {
	for (auto* particles : Object().GetAllBelow<ParticleSystem>()) m_particles.push_back(particles);
}

void CharacterUIParticlePlayer::ChangeSelection(SceneObject& selection) {
	Stop();
	Object().SetParent(&selection);
	Object().SetLocalPosition({});
	Object().SetLocalScale({1, 1, 1});
	Play();
}

void CharacterUIParticlePlayer::Play() {
	for (auto& particles : m_particles) particles->Object().SetActive(true), particles->Play();
}

void CharacterUIParticlePlayer::Stop() {
	for (auto& particles : m_particles) particles->Object().SetActive(true), particles->Stop();
}

COMPONENT(CharacterUIPageSelection)
COMPONENT(CharacterUISelectionGroup)
COMPONENT(CharacterUISelection)
COMPONENT(CharacterUIParticlePlayer)

} // namespace Kestrane::Fablion
