#include "roleplay/characters/monster_mode.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/characters/special_costume.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void CharacterMonsterification::AnatomyChange::Apply() const {
	if (!m_spriteRenderer) return;
	if (m_isSpriteChange) m_spriteRenderer->sprite = m_sprite;
	if (m_isColorChange) m_spriteRenderer->color = ToColor(m_color);
}

void CharacterMonsterification::ComponentTypeChange::Apply(FblCharacterView& view) const {
	CharacterComponent* slot = view.FindCharacterComponentBySaveID(m_componentID);
	if (!slot) return;
	slot->ChangeType(m_typeIndex, false);
	if (m_isColorChange) slot->ChangeColor(m_color, false);
}

void CharacterMonsterification::MonsterData::Change(FblCharacterView& view, bool quickLoadOnly) const {
	if (!quickLoadOnly && view.m_charSkinController) view.m_charSkinController->ChangeSkinColor(m_skinColor);
	for (auto& change : m_anatomyChange) change.Apply();
	if (quickLoadOnly) return;
	for (auto& change : m_typeChange) change.Apply(view);
}

void CharacterMonsterification::InitMonsterification(ISceneStarter& sceneStarter, FblCharacterView& view) {
	m_characterView = &view;
	auto* persisters = sceneStarter.Engine() ? sceneStarter.Engine()->GetSystem<GamePersisters>() : nullptr;
	if (persisters) m_humanDataPersister = persisters->GetPersister<FblCharacterHumanDataPersister>();
}

void CharacterMonsterification::Monsterify(int typeIndex, bool quickLoadOnly, bool useParticles) {
	if (typeIndex > int(m_monsterData.size())) return;
	OnChangeMonsterizationIndex(typeIndex);
	if (typeIndex <= 0) return;

	m_monsterTypeIndex = typeIndex;
	const MonsterData& monster = m_monsterData[size_t(typeIndex - 1)];
	monster.Change(*m_characterView, quickLoadOnly);
	if (auto* costume = m_characterView->m_specialCostumeHandler.Get())
		costume->ChangeType(monster.m_useSpecialCostumeIndex);
	FblGameController* game = m_characterView->Controller()->GameController();
	if (!useParticles || !game) return;
	if (game->m_particlePool) game->m_particlePool->PlayParticle("smokePop", m_characterView->Controller()->Owner());
	FrightenOthers(*game);
}

void CharacterMonsterification::OnChangeMonsterizationIndex(int typeIndex) {
	bool isHuman = m_monsterTypeIndex == 0;
	if (typeIndex > 0 && isHuman) WriteHumanData();
	if (typeIndex <= 0 && !isHuman) Humanize();
}

void CharacterMonsterification::FrightenOthers(FblGameController& game) {
	for (FblCharacter* other : game.AllCharactersInScene()) {
		FblCharacterView* view = other && other->Object().IsActive() ? other->View() : nullptr;
		if (!view || view == m_characterView || !view->m_animationBehaviour) continue;
		if (view->m_monsterificationHandler && view->m_monsterificationHandler->TypeIndex() > 0) continue;
		if (!view->m_animationBehaviour->Notices(Object())) continue;
		view->m_animationBehaviour->ShowForAMoment(
			CharacterAnimationBehaviour::AnimationOf(CharacterEmotion::Scared), 2);
		other->Say("scared");
	}
}

void CharacterMonsterification::RandomMonsterify(bool quickLoadOnly, bool useParticles) {
	if (!m_monsterData.empty()) Monsterify(RandomInt(1, int(m_monsterData.size()) + 1), quickLoadOnly, useParticles);
}

void CharacterMonsterification::QuickLoadMonster(int typeIndex) {
	if (std::exchange(m_monsterTypeIndex, 0) > 0) // in the studio, somebody else stood here before
		NormalizeAnatomi();
	if (typeIndex < 1 || typeIndex > int(m_monsterData.size())) return;
	m_monsterTypeIndex = typeIndex;
	m_monsterData[size_t(typeIndex - 1)].Change(*m_characterView, true);
}

void CharacterMonsterification::NormalizeAnatomi() {
	for (auto& change : m_normalizeAnatomi) change.Apply();
}

void CharacterMonsterification::WriteHumanData() {
	if (!m_humanDataPersister) return;
	CharacterHumanData human{m_characterView->m_charSkinController->SkinColor(), m_characterView->GetListOfUnitData()};
	m_humanDataPersister->SaveCharacterHumanData(m_characterView->Controller()->m_charId, human);
}

// Who has lost it looks as on the first day.
static std::optional<CharacterHumanData> HumanLook(
	const FblCharacter& character, const FblCharacterHumanDataPersister* persister) {
	auto* kept = persister ? persister->GetCharacterHumanData(character.m_charId) : nullptr;
	if (kept) return *kept;
	auto* first = character.Persister() ? character.Persister()->FirstDayOf(character.m_charId) : nullptr;
	if (first) return CharacterHumanData{first->m_skinColor, first->m_componentData};
	return std::nullopt;
}

void CharacterMonsterification::Humanize() {
	m_monsterTypeIndex = 0;
	FblCharacter& character = *m_characterView->Controller();
	auto human = HumanLook(character, m_humanDataPersister);
	if (auto* costume = m_characterView->m_specialCostumeHandler.Get()) costume->ChangeType(0);
	if (human) {
		m_characterView->m_charSkinController->SetSkinColor(human->m_skinColor.ToColor());
		for (auto& entry : human->m_componentData)
			if (auto* slot = m_characterView->FindCharacterComponentBySaveID(entry.m_componentID))
				slot->SetComponentData(entry, true);
	}
	NormalizeAnatomi();
	if (character.GameController()) PuffAt(*character.Owner());
}

COMPONENT(CharacterMonsterification)

} // namespace Kestrane::Fablion
