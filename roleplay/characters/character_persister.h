#pragma once

#include "framework/game_persisters.h"
#include "roleplay/characters/character_data.h"

namespace Kestrane::Fablion {

class FblCharacter;
class FblObject;

// The owner of the people's file: looks, clothes, what they hold, where they are.
class FblCharacterPersister : public Component, public IPersister<CharacterPersisterData> {
public:
	static std::string GetPath() { return "charactersData.txt"; }
	void Init(IDataSerializer& serializer) override;
	void Save(IDataSerializer& serializer) override { serializer.Save(m_data, GetPath()); }
	void Reset(IDataSerializer& serializer) override; // everybody as on the first day
	void FlushSaveData() { Reset(*m_serializer); }

	const CharactersData& GetSavedData() const { return m_data.savedCharacterData; }
	const CharacterUnitData* GetUnitDataByID(const std::string& id) const; // none for a stranger
	const CharacterUnitData* FirstDayOf(const std::string& id) const { return m_firstDay.Find(id); }
	const std::string& GetActiveCharID() const { return m_data.activeCharacterID; }
	const CharacterUnitData* GetActiveCharData() const { return GetUnitDataByID(GetActiveCharID()); }

	// Each of these writes the file.
	void SaveListCharactersData(const std::vector<Ref<FblCharacter>>& characters);
	void SaveCharacterData(const std::string& id, CharacterUnitData data);
	void SaveAllCharacterData(const CharactersData& characters); // those who are missing keep what they have
	void SetActiveCharID(const std::string& id);

	// What people wore on the first day is theirs: thrown away, they have it on again at the next visit. If they wear
	// something else there by now, it lies beside them.
	void GiveBack(const std::vector<FblObject*>& thrownAway);

private:
	void AddNewcomers();

	static constexpr const char* m_defaultActiveId = "adult1";
	CharacterPersisterData m_data;
	CharactersData m_firstDay;
	IDataSerializer* m_serializer = nullptr; // the host's
};

// Keeps the human looks of those who are monsters now.
class FblCharacterHumanDataPersister : public Component, public IPersister<CharacterHumanDataPersisterData> {
public:
	static std::string GetPath() { return "charactersHumanizationData.txt"; }
	void Init(IDataSerializer& serializer) override;
	void Save(IDataSerializer& serializer) override { serializer.Save(m_data, GetPath()); }
	void Reset(IDataSerializer& serializer) override;
	void FlushSaveData() { Reset(*m_serializer); }

	const CharacterHumanData* GetCharacterHumanData(const std::string& id) const;
	void SaveCharacterHumanData(const std::string& id, CharacterHumanData data); // writes the file

private:
	CharacterHumanDataPersisterData m_data;
	IDataSerializer* m_serializer = nullptr; // the host's
};

} // namespace Kestrane::Fablion
