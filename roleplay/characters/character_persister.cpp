#include "roleplay/characters/character_persister.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/locations.h"
#include <set>

namespace Kestrane::Fablion {

static constexpr const char* CharacterDefaultSceneData = "JSON/Characters/DefaultCharacterScene";

template <class T> static T ReadDefaults(const char* path) {
	auto text = LoadText(path);
	auto data = text ? FromJson<T>(*text) : std::nullopt;
	if (text && !data) ReportProblem(std::string("\"") + path + "\" can't be read");
	return data.value_or(T());
}

// ---- FblCharacterPersister

// Earlier versions saved whoever sat on something in a hand as a thing, too, with all that they had on. People have a
// record of their own, and what is worn isn't in a hand as well.
static void LeaveOutTwins(CharactersData& people) {
	std::set<std::string> found;
	for (auto& [id, person] : people) found.insert(id);
	for (bool isInHand : {false, true})
		for (auto& [id, person] : people)
			for (auto& carried : person.m_objectsOnChar) {
				if (carried.m_id.starts_with("hand") != isInHand) continue;
				std::erase_if(carried.m_objectData, [&](auto& record) {
					bool isTwin = !found.insert(record.m_objectName).second;
					if (isTwin) LogError(id + " was saved with a second " + record.m_objectName);
					return isTwin;
				});
			}
}

// "adult1", "kid12"; a damaged id may be the name of a thing. Those whom only a newer version knows stay.
static bool IsId(const std::string& name) {
	std::string kind = name.substr(0, name.find_first_of("0123456789"));
	bool isNumbered = name.find_first_not_of("0123456789", kind.size()) == std::string::npos;
	return (kind == "adult" || kind == "kid") && isNumbered;
}

void FblCharacterPersister::Init(IDataSerializer& serializer) {
	m_serializer = &serializer;
	if (auto data = serializer.Load<CharacterPersisterData>(GetPath())) {
		m_data = *data;
		for (auto& id : data->savedCharacterData.keyData)
			if (!IsId(id)) m_data.savedCharacterData.Erase(id);
		LeaveOutTwins(m_data.savedCharacterData);
		return AddNewcomers();
	}
	LogInfo("Character data doesnt exist, create new");
	Reset(serializer);
}

void FblCharacterPersister::Reset(IDataSerializer& serializer) {
	m_data = {};
	m_data.activeCharacterID = m_defaultActiveId;
	AddNewcomers();
	Save(serializer);
}

static std::set<std::string> ThingsInLocations(IDataSerializer& serializer) {
	std::set<std::string> names;
	for (auto& scene : Constants::Scenes())
		if (auto data = FblGamePersister::LoadSaved(serializer, scene.m_name))
			for (auto& record : data->m_moveableObjects) names.insert(record.m_objectName);
	return names;
}

// Also those whom a newer version of the game brings. After their file was damaged, what they wore on the first day may
// lie about somewhere: then they come without it.
void FblCharacterPersister::AddNewcomers() {
	std::optional<std::set<std::string>> lyingAbout;
	m_firstDay = ReadDefaults<CharactersData>(Constants::CharacterDefaultJSONLoadPath);
	auto homes = ReadDefaults<FblCharacterDefaultSceneData>(CharacterDefaultSceneData);
	for (auto& [id, design] : m_firstDay) {
		if (m_data.savedCharacterData.Has(id)) continue;
		CharacterUnitData& newcomer = m_data.savedCharacterData[id] = design;
		const CharacterSceneData* home = homes.GetSceneData(id);
		newcomer.m_sceneData = home ? *home : CharacterSceneData();
		if (!lyingAbout) lyingAbout = ThingsInLocations(*m_serializer);
		std::erase_if(newcomer.m_objectsOnChar, [&](const CharacterObjectData& worn) {
			return std::ranges::any_of(
				worn.m_objectData, [&](auto& record) { return lyingAbout->contains(record.m_objectName); });
		});
	}
}

const CharacterUnitData* FblCharacterPersister::GetUnitDataByID(const std::string& id) const {
	return m_data.savedCharacterData.Find(id);
}

void FblCharacterPersister::SaveListCharactersData(const std::vector<Ref<FblCharacter>>& characters) {
	for (FblCharacter* character : characters)
		if (character && character->View())
			m_data.savedCharacterData[character->m_charId] = character->View()->GetCharacterUnitData();
	Save(*m_serializer);
}

void FblCharacterPersister::SaveCharacterData(const std::string& id, CharacterUnitData data) {
	m_data.savedCharacterData[id] = std::move(data);
	Save(*m_serializer);
}

void FblCharacterPersister::SaveAllCharacterData(const CharactersData& characters) {
	for (auto& [id, data] : characters) m_data.savedCharacterData[id] = data;
	Save(*m_serializer);
}

void FblCharacterPersister::GiveBack(const std::vector<FblObject*>& thrownAway) {
	for (auto& [id, design] : m_firstDay)
		for (auto& own : design.m_objectsOnChar) {
			const std::string& name = own.m_objectData.front().m_objectName;
			auto& worn = m_data.savedCharacterData[id].m_objectsOnChar;
			auto isIt = [&](auto& other) {
				return !other.m_objectData.empty() && other.m_objectData.front().m_objectName == name;
			};
			bool isGone = std::ranges::any_of(thrownAway, [&](auto* thing) { return thing->Object().name == name; });
			if (isGone && std::ranges::none_of(worn, isIt)) worn.push_back(own); // two hats part on the next visit
		}
}

void FblCharacterPersister::SetActiveCharID(const std::string& id) {
	m_data.activeCharacterID = id;
	Save(*m_serializer);
}

// ---- FblCharacterHumanDataPersister

void FblCharacterHumanDataPersister::Init(IDataSerializer& serializer) {
	m_serializer = &serializer;
	if (auto data = serializer.Load<CharacterHumanDataPersisterData>(GetPath())) return void(m_data = *data);
	LogInfo("Character data doesnt exist, create new");
	Reset(serializer);
}

void FblCharacterHumanDataPersister::Reset(IDataSerializer& serializer) {
	m_data = {};
	Save(serializer);
}

const CharacterHumanData* FblCharacterHumanDataPersister::GetCharacterHumanData(const std::string& id) const {
	return m_data.savedCharacterHumanData.Find(id);
}

void FblCharacterHumanDataPersister::SaveCharacterHumanData(const std::string& id, CharacterHumanData data) {
	m_data.savedCharacterHumanData[id] = std::move(data);
	Save(*m_serializer);
}

COMPONENT(FblCharacterPersister)
COMPONENT(FblCharacterHumanDataPersister)

} // namespace Kestrane::Fablion
