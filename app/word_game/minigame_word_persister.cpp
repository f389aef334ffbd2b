#include "app/word_game/minigame_word_persister.h"
#include "engine/classes.h"
#include "engine/log.h"

namespace Tollmarrow::FablionWorld {

void MinigameWordPersister::Init(Kestrane::IDataSerializer& serializer) {
	m_serializer = &serializer;
	if (auto data = serializer.Load<MinigameWordPersisterData>(GetPath())) {
		m_data = *data;
		return;
	}
	LogInfo("minigame word data doesnt exist, create new");
	m_data = {};
	Save(serializer);
}

void MinigameWordPersister::FlushSaveData() {
	m_data = {};
	Save(*m_serializer);
}

void MinigameWordPersister::DisableFirstTimeMap() {
	m_data.m_firstTimeMap = false;
	Save(*m_serializer);
}

bool MinigameWordPersister::GameplaySceneIsFirstTime(const std::string& sceneName) const {
	return std::ranges::find(m_data.m_playedScene, sceneName) == m_data.m_playedScene.end();
}

void MinigameWordPersister::SetScenePlayed(const std::string& sceneName) {
	m_data.m_playedScene.push_back(sceneName);
	Save(*m_serializer);
}

COMPONENT(MinigameWordPersister)

} // namespace Tollmarrow::FablionWorld
