#include "roleplay/characters/special_costume.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/characters/character_view.h"
#include "roleplay/scene/constants.h"

namespace Kestrane::Fablion {

void CharacterComponentSpecialCostume::Authored(Fields& f) {
	f("m_folderPath", m_folderPath), f("m_hideThisIDWhenUseSpecialCostume", m_hideThisIDWhenUseSpecialCostume);
	f("m_alsoHidden", m_alsoHidden);
}

void CharacterComponentSpecialCostume::InitCharacterComponentSpecialCostume(FblCharacterView& view) {
	m_characterView = &view;
	for (auto* unit : Object().GetAllBelow<CharacterComponentSpecialCostumeUnit>()) m_specialUnits.push_back(unit);
}

void CharacterComponentSpecialCostume::ChangeType(int typeIndex) {
	m_typeIndex = typeIndex;
	std::string folder =
		std::string(Constants::BaseCharacterFolder) + "/" + m_folderPath + "/" + std::to_string(typeIndex) + "/";
	for (CharacterComponentSpecialCostumeUnit* unit : m_specialUnits) {
		SpriteRenderer* renderer = unit ? unit->Object().Get<SpriteRenderer>() : nullptr;
		if (!renderer) continue;
		renderer->sprite = typeIndex > 0 ? LoadSprite(folder + unit->m_filenameSuffix, Missing::IsFine) : nullptr;
		renderer->color.a = renderer->sprite ? 1 : 0;
	}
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

bool CharacterComponentSpecialCostume::HasHood() const {
	return std::ranges::any_of(m_specialUnits, [](CharacterComponentSpecialCostumeUnit* unit) {
		auto* renderer = unit && unit->m_filenameSuffix == "hood" ? unit->Object().Get<SpriteRenderer>() : nullptr;
		return renderer && renderer->sprite;
	});
}

COMPONENT(CharacterComponentSpecialCostume)
COMPONENT(CharacterComponentSpecialCostumeUnit)

} // namespace Kestrane::Fablion
