#pragma once

#include "framework/game_persisters.h"

namespace Kestrane::Fablion {

struct FblPersisterData {
	float m_bgmVolume = 1, m_soundVolume = 1;
	int m_runtimeObjectCount = 0;
	std::string m_language; // none was chosen yet
	void List(Fields& f) {
		f("m_bgmVolume", m_bgmVolume), f("m_soundVolume", m_soundVolume);
		f("m_runtimeObjectCount", m_runtimeObjectCount), f("m_language", m_language);
	}
};

// The settings (both volumes, the language), and what the scenes tell each other.
class FblPersister : public Component, public IPersister<FblPersisterData> {
public:
	void Init(IDataSerializer& serializer) override;
	void StartPersister(GamePersisters& host) override;
	void Save(IDataSerializer& serializer) override;
	void Save() { Save(*m_serializer); }
	void Reset(IDataSerializer&) override {} // who starts all over keeps the settings

	std::string GenerateName(); // a new number for an object that is made while playing

	float BGMVolume() const { return m_data.m_bgmVolume; }
	void SetBGMVolume(float volume) { m_data.m_bgmVolume = volume; }
	float SoundVolume() const { return m_data.m_soundVolume; }
	void SetSoundVolume(float volume) { m_data.m_soundVolume = volume; }
	const std::string& Language() const { return m_data.m_language; }
	void SetLanguage(const std::string& id) { m_data.m_language = id; }
	int RuntimeObjectCount() const { return m_data.m_runtimeObjectCount; }
	void SetRuntimeObjectCount(int count) { m_data.m_runtimeObjectCount = count; }

	std::string GameSceneName; // the id of the location to show, in lower case
	int ToGameCount = 1;       // grows with each visit to a location
	bool FromMenu = true;      // the world map is entered from the title menu

private:
	static constexpr const char* m_file = "fbldata.txt";
	FblPersisterData m_data;
	bool m_isNew = false;                    // there was no file, or a damaged one
	IDataSerializer* m_serializer = nullptr; // the host's
};

} // namespace Kestrane::Fablion
