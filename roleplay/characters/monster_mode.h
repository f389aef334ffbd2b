#pragma once

#include "roleplay/characters/look_slots.h"

namespace Kestrane::Fablion {

class FblCharacterHumanDataPersister;
class FblGameController;

// Turns a person into one of several monsters, and back into who they were.
class CharacterMonsterification : public Component {
public:
	struct AnatomyChange { // of one renderer
		Ref<SpriteRenderer> m_spriteRenderer;
		bool m_isSpriteChange = false, m_isColorChange = false;
		SpritePtr m_sprite;
		Color32 m_color;
		void Apply() const;
		void List(Fields& f) {
			f("m_spriteRenderer", m_spriteRenderer), f("m_isSpriteChange", m_isSpriteChange), f("m_sprite", m_sprite);
			f("m_isColorChange", m_isColorChange), f("m_color", m_color);
		}
	};
	struct ComponentTypeChange { // of one look slot
		std::string m_componentID;
		int m_typeIndex = 0;
		bool m_isColorChange = false;
		Color32 m_color = {};
		void Apply(FblCharacterView& view) const;
		void List(Fields& f) {
			f("m_componentID", m_componentID), f("m_typeIndex", m_typeIndex);
			f("m_isColorChange", m_isColorChange), f("m_color", m_color);
		}
	};
	struct MonsterData {
		Color32 m_skinColor;
		int m_useSpecialCostumeIndex = 0;
		std::vector<AnatomyChange> m_anatomyChange;
		std::vector<ComponentTypeChange> m_typeChange;
		void Change(FblCharacterView& view, bool quickLoadOnly) const;
		void List(Fields& f) {
			f("m_skinColor", m_skinColor), f("m_useSpecialCostumeIndex", m_useSpecialCostumeIndex);
			f("m_anatomyChange", m_anatomyChange), f("m_typeChange", m_typeChange);
		}
	};

	void Authored(Fields& f) override {
		f("m_monsterData", m_monsterData), f("m_normalizeAnatomi", m_normalizeAnatomi);
	}
	void InitMonsterification(ISceneStarter& sceneStarter, FblCharacterView& view);
	void Monsterify(int typeIndex, bool quickLoadOnly, bool useParticles); // 0: back into a human
	void RandomMonsterify(bool quickLoadOnly, bool useParticles);
	void QuickLoadMonster(int typeIndex); // what the saved look doesn't say
	int TypeIndex() const { return m_monsterTypeIndex; }

	std::vector<MonsterData> m_monsterData;
	std::vector<AnatomyChange> m_normalizeAnatomi;

private:
	void OnChangeMonsterizationIndex(int typeIndex);
	void WriteHumanData();
	void NormalizeAnatomi();
	void Humanize();
	void FrightenOthers(FblGameController& game);

	int m_monsterTypeIndex = 0;
	Ref<FblCharacterHumanDataPersister> m_humanDataPersister;
	Ref<FblCharacterView> m_characterView;
};

} // namespace Kestrane::Fablion
