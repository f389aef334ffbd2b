#include "roleplay/scene/moveable_object_persister.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/locations.h"

namespace Kestrane::Fablion {

void FblMoveableObjectPersister::Init(IDataSerializer& serializer) {
	LogInfo("Init Moveable Object Persister");
	m_serializer = &serializer;
	if (auto data = serializer.Load<MoveableObjectData>(m_file)) m_data = *data;
	else MigrateFromOldSaveData();
}

void FblMoveableObjectPersister::Save(IDataSerializer& serializer) { serializer.Save(m_data, m_file); }

void FblMoveableObjectPersister::Reset(IDataSerializer& serializer) {
	m_data.Clear();
	Save(serializer);
}

void FblMoveableObjectPersister::Add(const FblObject& object) { AddName(object.Object().name); }
void FblMoveableObjectPersister::Remove(const FblObject& object) { RemoveName(object.Object().name); }

std::set<std::string> FblMoveableObjectPersister::MigrateFromOldSaveData() {
	std::set<std::string> everything;
	m_data.Clear();
	for (auto& scene : Constants::Scenes()) {
		const std::string& location = scene.m_name;
		auto data = FblGamePersister::LoadSaved(*m_serializer, location);
		if (!data) continue;
		for (auto& record : data->m_moveableObjects) {
			everything.insert(record.m_objectName);
			if (record.m_originalScene.empty() || StringExt::ToLower(record.m_originalScene) == location) continue;
			LogInfo("Migrate Object " + record.m_objectName + " Originated from " + record.m_originalScene +
				" but in " + location);
			AddName(record.m_objectName);
		}
	}
	auto characters = m_serializer->Load<CharacterPersisterData>(FblCharacterPersister::GetPath());
	if (characters)
		for (auto& [id, character] : characters->savedCharacterData)
			for (auto& held : character.m_objectsOnChar)
				for (auto& record : held.m_objectData) {
					everything.insert(record.m_objectName);
					if (record.m_originalScene.empty()) continue;
					LogInfo(
						"Migrate Object Hold " + record.m_objectName + " Originated from " + record.m_originalScene);
					AddName(record.m_objectName);
				}
	Save(*m_serializer);
	return everything;
}

COMPONENT(FblMoveableObjectPersister)

} // namespace Kestrane::Fablion
