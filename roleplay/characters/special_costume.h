#pragma once

#include "roleplay/characters/look_slots.h"

namespace Kestrane::Fablion {

// One renderer of the costume.
class CharacterComponentSpecialCostumeUnit : public CharacterComponentUnit {
public:
	void Wear(const SpritePtr& sprite, int type);
};

// A costume for the whole body, worn over everything. What it covers is switched off, not changed.
class CharacterComponentSpecialCostume : public Component {
public:
	// What only some costumes cover: hair vanishes under a hood.
	struct Covered {
		int m_typeIndex = 0;
		std::vector<std::string> m_ids;
		void List(Fields& f) { f("m_typeIndex", m_typeIndex), f("m_ids", m_ids); }
	};

	void Authored(Fields& f) override;
	void InitCharacterComponentSpecialCostume(FblCharacterView& view);
	void ChangeType(int typeIndex); // 0: none
	int TypeIndex() const { return m_typeIndex; }
	bool Covers(const std::string& saveId) const; // the costume worn now
	bool CoversHead() const;
	void ShowHat(bool isShown);

	std::string m_folderPath, m_foldernamePreffix, m_filenamePreffix;
	std::vector<std::string> m_hideThisIDWhenUseSpecialCostume;
	std::vector<Covered> m_alsoHidden;

private:
	int m_typeIndex = 0;
	std::vector<Ref<CharacterComponentSpecialCostumeUnit>> m_specialUnits;
	Ref<FblCharacterView> m_characterView;
};

} // namespace Kestrane::Fablion
