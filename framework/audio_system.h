#pragma once

#include "engine/sound.h"
#include "framework/kes_engine.h"
#include <map>

namespace Kestrane {

class IAudioManager {
public:
	virtual ~IAudioManager() = default;
	virtual float Volume() const = 0; // 0 to 1
	virtual void SetVolume(float volume) = 0;
	virtual void InitAudioManager(AudioMixer* mixer) = 0;
	virtual void OnChangeScene(int idx) = 0;
	virtual void UpdateAudio(float dt) = 0;
};

// Hosts the managers of music and of effects, which lie on it and below it.
class AudioSystem : public Component, public ISystem {
public:
	void InitSystem() override;
	void UpdateSystem(float dt) override;
	void OnChangeScene(int index) override;

	template <class T> T* GetManager() const {
		for (auto& manager : m_audioManagers)
			if (auto* found = dynamic_cast<T*>(manager.Get())) return found;
		return nullptr;
	}

	// The same for who has only the engine, and perhaps none.
	template <class T> static T* ManagerOf(KesEngine* engine) {
		auto* audio = engine ? engine->GetSystem<AudioSystem>() : nullptr;
		return audio ? audio->GetManager<T>() : nullptr;
	}

	// Volumes from 0 to 1, by the mixer's parameters.
	void SetVolume(float value) { SetGroupVolume(value, m_mixerID); }
	float GetVolume() { return GetGroupVolume(m_mixerID); }
	void SetGroupVolume(float value, const std::string& mixerTag);
	float GetGroupVolume(const std::string& mixerTag);

	void Authored(Fields& f) override;

private:
	Ref<AudioMixer> m_audioMixer;
	std::string m_mixerID = "MasterVolume";
	std::vector<Ref<IAudioManager>> m_audioManagers;
	std::map<std::string, float> m_volumeList; // as set, not as clamped for the mixer
};

} // namespace Kestrane
