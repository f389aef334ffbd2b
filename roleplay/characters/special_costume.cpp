#include "roleplay/characters/special_costume.h"
#include "engine/classes.h"
#include "roleplay/characters/character_view.h"

namespace Kestrane::Fablion {

void CharacterComponentSpecialCostumeUnit::Wear(const SpritePtr& sprite, int type) {
	if (SpriteRenderer* renderer = GetSpriteRenderer()) renderer->sprite = sprite;
	SetCustomPos(type);
	Show();
}

void CharacterComponentSpecialCostume::Authored(Fields& f) {
	f("m_folderPath", m_folderPath), f("m_foldernamePreffix", m_foldernamePreffix);
	f("m_filenamePreffix", m_filenamePreffix),
		f("m_hideThisIDWhenUseSpecialCostume", m_hideThisIDWhenUseSpecialCostume);
	f("m_alsoHidden", m_alsoHidden);
}

void CharacterComponentSpecialCostume::InitCharacterComponentSpecialCostume(FblCharacterView& view) {
	m_characterView = &view;
	for (auto* unit : Object().GetAllBelow<CharacterComponentSpecialCostumeUnit>()) m_specialUnits.push_back(unit);
}

void CharacterComponentSpecialCostume::ChangeType(int typeIndex) {
	m_typeIndex = typeIndex;
	std::string folder = m_folderPath + "/" + m_foldernamePreffix;
	for (CharacterComponentSpecialCostumeUnit* unit : m_specialUnits)
		if (unit) unit->Wear(LoadLook(folder, m_filenamePreffix, typeIndex, unit->m_filenameSuffix), typeIndex);
	for (CharacterComponent* slot : m_characterView->m_characterComponents)
		if (slot) slot->EnableComponent(!Covers(slot->m_saveId));
}

bool CharacterComponentSpecialCostume::Covers(const std::string& saveId) const {
	auto has = [&](const std::vector<std::string>& ids) { return std::ranges::find(ids, saveId) != ids.end(); };
	if (m_typeIndex <= 0) return false;
	if (has(m_hideThisIDWhenUseSpecialCostume)) return true;
	return std::ranges::any_of(
		m_alsoHidden, [&](const Covered& covered) { return covered.m_typeIndex == m_typeIndex && has(covered.m_ids); });
}

bool CharacterComponentSpecialCostume::CoversHead() const {
	return std::ranges::any_of(m_specialUnits, [](CharacterComponentSpecialCostumeUnit* unit) {
		bool isOnHead = unit && (unit->m_filenameSuffix == "hood" || unit->m_filenameSuffix == "hat");
		return isOnHead && unit->GetSpriteRenderer() && unit->GetSpriteRenderer()->sprite;
	});
}

void CharacterComponentSpecialCostume::ShowHat(bool isShown) {
	for (CharacterComponentSpecialCostumeUnit* unit : m_specialUnits)
		if (unit && unit->m_filenameSuffix == "hat") unit->GetSpriteRenderer()->SetEnabled(isShown);
}

COMPONENT(CharacterComponentSpecialCostume)
COMPONENT(CharacterComponentSpecialCostumeUnit)

} // namespace Kestrane::Fablion
