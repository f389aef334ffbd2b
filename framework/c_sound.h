#pragma once

#include "engine/sound.h"
#include "framework/timer.h"
#include <optional>

namespace Kestrane {

enum class AudioFadeType { IN, OUT, NONE };

// One source that can wait, repeat, fade and grow faint with distance. Its object is active while it is in use.
class CSound : public Component {
public:
	using Callback = std::function<void()>;

	// loopCount: plays still to come; negative plays until it is stopped. Playing begins with the next UpdateSound
	// after the delay. Only the first play fades in: the others join it.
	void PlaySound(AudioClipPtr clip, int loopCount, bool isFadeInOnPlay = false, float delay = 0, float fadeSpeed = 0,
		const std::string& tag = "", Callback onStopCallback = {});
	void UpdateSound(float dt);
	void ReplaySound();
	void ResetSound(); // silent and free; nobody is called back
	void StopSoundImmediate() { ResetSound(); }
	void StopFadeSound(float fadeSpeed, Callback onFadeOutCallback); // speeds are in volume per second
	void FadeSound(AudioFadeType fadeType, float fadeSpeed);

	bool IsPlaying() const;
	std::string GetAudioName() const;
	const std::string& Tag() const { return m_tag; }
	float Volume() const { return m_volume; }
	void SetVolume(float volume); // the present one, and the one that a fade rises to
	float RangeModVolume() const { return m_rangeVolumeMod; }
	void SetRangeModVolume(float mod);

	bool IsEndless() const { return m_loopCount < 0; }
	SceneObject* Player() const { return m_player; } // whose sound it is, wherever it is heard; often nobody's
	void SetPlayer(SceneObject* player) { m_player = player; }

	AudioSource* Source() const { return m_audioSource; }
	void SetSource(AudioSource* source) { m_audioSource = source; }

	void Authored(Fields& f) override;

private:
	void UpdateFade(float dt);
	void Ended();
	void ApplyVolume();

	Ref<AudioSource> m_audioSource;
	Ref<SceneObject> m_player;
	std::string m_tag;
	std::optional<Timer> m_delayTimer;
	int m_loopCount = 0;
	float m_fadeSpeed = 0;
	AudioFadeType m_fadeState = AudioFadeType::NONE;
	float m_maxVolume = 1, m_volume = 1, m_rangeVolumeMod = 1;
	Callback m_onDoneFadeOutCallback, m_onStopCallback;
};

} // namespace Kestrane
