#pragma once

#include "framework/audio_system.h"
#include "framework/c_sound.h"

namespace Kestrane {

struct BgmData {
	std::string m_name;
	bool m_isFadeOnPlay = false;
	float m_fadeSpeed = 0, m_delay = 0;
	void List(Fields& f) {
		f("m_name", m_name), f("m_isFadeOnPlay", m_isFadeOnPlay), f("m_fadeSpeed", m_fadeSpeed), f("m_delay", m_delay);
	}
};

struct BgmSceneData {
	std::string m_sceneID;
	BgmData m_bgm;
	void List(Fields& f) { f("m_sceneID", m_sceneID), f("m_bgm", m_bgm); }
};

struct BgmLevelsData {
	std::string m_sceneID; // the name of a scene or the id of a location
	std::string m_bgmName;
	void List(Fields& f) { f("m_sceneID", m_sceneID), f("m_bgmName", m_bgmName); }
};

// The music: one piece at a time. A new one begins when the old one has faded out.
class BgmManager : public Component, public IAudioManager {
public:
	using Callback = std::function<void()>;

	// The music of a scene or, in the scene that hosts the locations, of a location. Without one, the present goes on.
	void ChangeBGM(int indexScene, const std::string& gameplaySceneName);
	void Play(const std::string& bgmName, int fadePrev = 1); // fade speeds are in volume per second
	void Stop(int fadeSpeed, Callback onFadeOutDone = {});   // -1: at once
	void Fade(AudioFadeType fadeType, float fadeSpeed);

	std::string CurrentBGM() const;
	int CurrentBGMIndex() const; // in AllBGM, or -1
	const std::vector<std::string>& AllBGM() const { return m_allBGM; }

	float Volume() const override;
	void SetVolume(float volume) override;
	void InitAudioManager(AudioMixer* mixer) override;
	void OnChangeScene(int) override {}
	void UpdateAudio(float dt) override;
	void Authored(Fields& f) override;

private:
	AudioClipPtr Clip(const std::string& name);
	void StartPiece(AudioClipPtr clip);

	std::string m_gameplaySceneName;
	AudioMixerGroup m_audioMixerGroup;
	Ref<CSound> m_sourceSound;
	std::vector<std::string> m_allBGM; // what the radio of a location plays
	std::vector<BgmLevelsData> m_sceneBGMData;
	std::string m_path;
	std::map<std::string, AudioClipPtr> m_audioClips;
};

} // namespace Kestrane
