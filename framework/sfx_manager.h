#pragma once

#include "engine/draw.h"
#include "framework/audio_system.h"
#include "framework/c_sound.h"
#include <list>

namespace Kestrane {

// A sound as components author it.
struct SfxData {
	std::string m_sfxName; // empty: no sound
	int m_loopCount = 0;   // how often it is repeated: 0 plays once, negative until it is stopped
	bool m_isFadeOnPlay = false;
	float m_delay = 0;
	bool m_shouldUnique = false; // not while a sound of that name plays
	bool m_shouldStop = false;   // stops that sound instead
	std::string m_tag;

	SfxData() = default;
	SfxData(std::string sfxName, std::string tag) : m_sfxName(std::move(sfxName)), m_tag(std::move(tag)) {}
	SfxData(std::string sfxName, bool isUnique, float delay, std::string tag)
		: m_sfxName(std::move(sfxName)), m_delay(delay), m_shouldUnique(isUnique), m_tag(std::move(tag)) {}
	SfxData(std::string sfxName, int loopCount, std::string tag)
		: m_sfxName(std::move(sfxName)), m_loopCount(loopCount), m_tag(std::move(tag)) {}
	void List(Fields& f) {
		f("m_sfxName", m_sfxName), f("m_loopCount", m_loopCount), f("m_isFadeOnPlay", m_isFadeOnPlay);
		f("m_delay", m_delay), f("m_shouldUnique", m_shouldUnique), f("m_shouldStop", m_shouldStop), f("m_tag", m_tag);
	}
};

// The sounds of one scene object. They grow faint with its distance from the camera.
class SoundTransform {
public:
	explicit SoundTransform(SceneObject& object) : m_transform(&object) {}
	SceneObject* Transform() const { return m_transform; }
	const std::vector<Ref<CSound>>& Sources() const { return m_transformSources; }

	CSound* GetAvailableSound(); // taken into use; none when all are
	CSound* GenerateNewSound(SceneObject& sourceTransform, SceneObject& parent, float volume, float mod);
	void UpdateSound(float dt);
	void UpdateRange(float value);
	void SetVolume(float value);
	bool HasActiveSound() const { return !m_activeTransformSources.empty(); }
	void DestroyAllSource();

private:
	Ref<SceneObject> m_transform;
	std::vector<Ref<CSound>> m_transformSources, m_activeTransformSources;
};

struct PlayUsingIntervalData {
	std::string m_sfxName;
	Timer m_timer;
	PlayUsingIntervalData(std::string sfxName, float interval) : m_sfxName(std::move(sfxName)), m_timer(interval) {}
};

// Sound effects by name. Without a source object they come from a pool; with one they belong to that object until the
// scene changes.
class SfxManager : public Component, public IAudioManager {
public:
	using Callback = std::function<void()>;

	// The sound that will play, or none. loopCount counts plays here: 1 once, -1 until stopped. usingInterval refuses
	// the name for that many seconds.
	CSound* PlaySound(const std::string& audioClipName, SceneObject* sourceTransform = nullptr, int loopCount = 1,
		float delay = 0, bool isFade = false, float usingInterval = 0, const std::string& tag = "",
		Callback onStopCallback = {});
	CSound* PlaySound(const SfxData& sfxData, SceneObject* sourceTransform = nullptr, float usingInterval = 0);
	void PlaySound(
		const std::vector<SfxData>& sfxData, SceneObject* sourceTransform = nullptr, float usingInterval = 0);

	// With any source object: on all objects, not only on that one, as StopAudioAt. delay is the length of the fade.
	void StopAudioByName(
		const std::string& audioClipName, SceneObject* sourceTransform = nullptr, bool isFade = false, float delay = 1);
	void StopAudioByTag(
		const std::string& tagName, SceneObject* sourceTransform = nullptr, bool isFade = false, float delay = 1);
	void StopAudioAt(const SceneObject& source, const std::string& audioClipName, bool isFade = false, float delay = 1);
	void StopEndlessSounds(const SceneObject& player); // its own, and those of what it holds
	void StopAllAudio();
	void StopAllAudioFade();
	bool IsSoundPlaying(const std::string& audioClipName) const; // one that still waits for its delay isn't

	std::vector<Ref<CSound>> m_sources; // the pool, also for those who stop sounds themselves

	float Volume() const override { return m_volume; }
	void SetVolume(float volume) override;
	void InitAudioManager(AudioMixer* mixer) override;
	void OnChangeScene(int idx) override;
	void UpdateAudio(float dt) override;
	void Authored(Fields& f) override;

private:
	AudioClipPtr Clip(const std::string& name, SceneObject* source);
	void ForgetLoadedClips();
	void MeasureCamera();
	float CountDistanceMod(const SceneObject& object) const;
	bool IsRefused(const std::string& name) const;
	CSound* TakePoolSound();
	CSound* TakeSoundOf(SceneObject& object);
	std::vector<Ref<CSound>> SoundsOfObjects() const;
	void Stop(const std::vector<Ref<CSound>>& sounds, bool isFade, float delay);

	std::vector<AudioClipPtr> m_defaultClips; // stay loaded
	std::string m_pathSfx;
	AudioMixerGroup m_audioMixerGroup;
	std::map<std::string, AudioClipPtr> m_audioClips;
	std::list<SoundTransform> m_audioSourceTransform; // a list: callbacks add to it while it is walked
	std::vector<PlayUsingIntervalData> m_intervalData;
	Ref<Camera> m_renderedCamera;
	float m_cameraDistance = 0; // up to here an object's sounds are at full volume
	float m_maxDistance = 5;    // beyond that, they fade to silence over this
	float m_volume = 1;
};

} // namespace Kestrane
