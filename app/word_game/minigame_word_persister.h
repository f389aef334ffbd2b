#pragma once

#include "framework/game_persisters.h"

namespace Tollmarrow::FablionWorld {

struct MinigameWordPersisterData {
	bool m_firstTimeMap = true;             // the map's game isn't solved yet
	std::vector<std::string> m_playedScene; // the locations whose game is
	void List(Fields& f) { f("m_firstTimeMap", m_firstTimeMap), f("m_playedScene", m_playedScene); }
};

// Where the word game was solved, and whether it is offered at all.
class MinigameWordPersister : public Component, public Kestrane::IPersister<MinigameWordPersisterData> {
public:
	bool m_isEnabled = false;

	void Authored(Fields& f) override { f("m_isEnabled", m_isEnabled); }
	void Init(Kestrane::IDataSerializer& serializer) override;
	void Save(Kestrane::IDataSerializer& serializer) override { serializer.Save(m_data, GetPath()); }
	void Reset(Kestrane::IDataSerializer&) override {}
	void FlushSaveData();

	static std::string GetPath() { return "minigameworddata.txt"; }
	bool IsFirstTimeMap() const { return m_data.m_firstTimeMap; }
	void DisableFirstTimeMap();
	bool GameplaySceneIsFirstTime(const std::string& sceneName) const;
	void SetScenePlayed(const std::string& sceneName);

private:
	MinigameWordPersisterData m_data;
	Kestrane::IDataSerializer* m_serializer = nullptr; // the host's
};

} // namespace Tollmarrow::FablionWorld
