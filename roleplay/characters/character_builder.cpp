#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_pool.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene_controller.h"

namespace Kestrane::Fablion {

// For those who draw people and clothes: one figure in many looks, all on one sheet. Each row shows another type of one
// slot and each column of another, so that it's seen whether every hat sits on every hair. See
// data/Scenes/CharacterBuilder.json.
class CharacterBuilder : public FblSceneController {
public:
	struct Types {
		std::string slot; // "hair", "hat" ...
		int count = 1;
		void List(Fields& f) { f("slot", slot), f("count", count); }
	};
	std::string m_characterId = "adult1"; // looks so otherwise
	Types m_rows, m_columns;
	Vector2 m_distance{3.2f, 4.8f};

	void Authored(Fields& f) override {
		FblSceneController::Authored(f);
		f("m_characterId", m_characterId), f("m_rows", m_rows), f("m_columns", m_columns), f("m_distance", m_distance);
	}

	void InitSceneController(ISceneStarter& starter) override {
		FblSceneController::InitSceneController(starter);
		FblGamePersister()->SetScene("CharacterBuilder");
		SceneObject* body = LoadTemplate(CharacterPool::TemplateOf(m_characterId));
		for (int i = 0; body && i < m_rows.count * m_columns.count; i++) {
			SceneObject& person = Clone(*body, m_gameContent);
			person.name = "Figure " + std::to_string(i + 1);
			person.SetLocalPosition(PlaceOf(i));
			person.Get<FblCharacter>()->m_charId = m_characterId;
			person.Get<FblCharacterView>()->m_isForUI = true;
			m_chars.push_back(person.Get<FblCharacterView>());
		}
	}

	void StartSceneController(ISceneStarter& starter) override {
		FblSceneController::StartSceneController(starter);
		for (size_t i = 0; i < m_chars.size(); i++) {
			Wear(*m_chars[i], m_rows.slot, int(i) / m_columns.count + 1);
			Wear(*m_chars[i], m_columns.slot, int(i) % m_columns.count + 1);
		}
	}

private:
	Vector2 PlaceOf(int index) const {
		Vector2 cell(float(index % m_columns.count), float(index / m_columns.count));
		return {(cell.x - float(m_columns.count - 1) / 2) * m_distance.x,
			(float(m_rows.count - 1) / 2 - cell.y) * m_distance.y};
	}

	static void Wear(FblCharacterView& person, const std::string& slot, int type) {
		auto* look = person.FindCharacterComponentBySaveID(slot);
		auto* place = person.FindWornSlot(slot);
		if (look) look->ChangeType(type, true);
		else if (place) place->ChangeType(type);
		else ReportProblem("nobody has the slot \"" + slot + "\"");
	}

	std::vector<Ref<FblCharacterView>> m_chars;
};

COMPONENT(CharacterBuilder)

} // namespace Kestrane::Fablion
