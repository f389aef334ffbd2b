#pragma once

#include "framework/game_persisters.h"
#include "framework/serializable_dictionary.h"
#include "roleplay/scene/game_data_model.h"

namespace Kestrane::Fablion {

class FblCharacter;

// What a character holds in one hand, or wears.
struct CharacterObjectData {
	std::vector<GameDataModel::ObjectData> m_objectData;
	std::string m_id;
	void List(Fields& f) { f("m_objectData", m_objectData), f("m_id", m_id); }
};

struct CharacterUnitData {
	std::vector<CharacterObjectData> m_objectsOnChar;
	void List(Fields& f) { f("m_objectsOnChar", m_objectsOnChar); }
};

struct CharacterPersisterData {
	SerializableDictionary<std::string, CharacterUnitData> savedCharacterData; // by the character's id
	std::string activeCharacterID;
	void List(Fields& f) { f("savedCharacterData", savedCharacterData), f("activeCharacterID", activeCharacterID); }
};

// The owner of the characters' file. As long as there are no characters it only reads it: the records above know just
// a part of what such a file holds.
class FblCharacterPersister : public Component, public IPersister<CharacterPersisterData> {
public:
	static std::string GetPath() { return "charactersData.txt"; }
	void Init(IDataSerializer& serializer) override;
	void Save(IDataSerializer&) override {}
	void Reset(IDataSerializer&) override {}
	void SaveListCharactersData(const std::vector<Ref<FblCharacter>>&) {}
	const SerializableDictionary<std::string, CharacterUnitData>& GetSavedData() const {
		return m_data.savedCharacterData;
	}

private:
	CharacterPersisterData m_data;
};

} // namespace Kestrane::Fablion
