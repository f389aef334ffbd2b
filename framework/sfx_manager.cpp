/*
 * Finds a clip by name and plays it on a CSound taken from one of two places: the authored pool in
 * m_sources, or a SoundTransform that gathers the sounds of one scene object. In both, a sound is
 * free when its object is inactive, and taking it activates the object. InitAudioManager has to
 * come before the first play, as it fills the clip map, frees the pool and measures the camera.
 * UpdateAudio then advances sounds, distance volumes and blocked names each step. The stop methods
 * collect sounds into a list, filter it and hand it to Stop.
 */
#include "framework/sfx_manager.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"

namespace Kestrane {

static constexpr size_t MaxSourceList = 10; // sounds of one object
static constexpr float FadeInSpeed = 5;     // in volume per second

// ---- The sounds of one object

CSound* SoundTransform::GetAvailableSound() {
	// Activating the object here reserves the sound: a second request in the same step passes over
	// it and gets another.
	for (auto& sound : m_transformSources) {
		if (!sound || sound->Object().IsSelfActive()) continue;
		sound->Object().SetActive(true);
		m_activeTransformSources.push_back(sound);
		return sound;
	}
	return nullptr;
}

CSound* SoundTransform::GenerateNewSound(SceneObject& sourceTransform, SceneObject& parent, float volume, float mod) {
	// The object hangs under the given parent and takes only its name from the source, so it
	// doesn't follow the source around. Distance has to reach it through UpdateRange.
	SceneObject& object = CreateObject("AudioSource_" + sourceTransform.name, &parent);
	auto& source = object.Add<AudioSource>();
	auto& sound = object.Add<CSound>();
	sound.SetSource(&source);
	sound.SetVolume(volume);
	sound.SetRangeModVolume(mod);
	m_transformSources.push_back(&sound);
	m_activeTransformSources.push_back(&sound);
	return &sound;
}

void SoundTransform::UpdateSound(float dt) {
	// An index and a copied Ref survive a push_back that moves the vector's storage. An iterator
	// or a reference into it would not.
	for (size_t i = 0; i < m_transformSources.size(); i++) // callbacks may add some
		if (Ref<CSound> sound = m_transformSources[i]) sound->UpdateSound(dt);
	// Comes after the updates, so a sound whose object they switched off is dropped in the same
	// step. Once the list is empty, UpdateAudio no longer works out a distance for this group.
	std::erase_if(m_activeTransformSources, [](auto& sound) { return !sound || !sound->Object().IsSelfActive(); });
}

// Idle sounds get the value too, so one that is taken again starts from the last range set.
void SoundTransform::UpdateRange(float value) {
	for (auto& sound : m_transformSources)
		if (sound) sound->SetRangeModVolume(value);
}

void SoundTransform::SetVolume(float value) {
	for (auto& sound : m_transformSources)
		if (sound) sound->SetVolume(value);
}

void SoundTransform::DestroyAllSource() {
	// The member is emptied before the walk, so whatever a reset sets off finds no sounds here and
	// can't change the vector being walked.
	for (auto& sound : std::exchange(m_transformSources, {})) {
		if (!sound) continue;
		sound->ResetSound();
		sound->Object().Destroy();
	}
	m_activeTransformSources.clear();
}

// ---- The manager

void SfxManager::Authored(Fields& f) {
	f("m_sources", m_sources);
	f("m_defaultClips", m_defaultClips);
	f("m_pathSfx", m_pathSfx);
	f("m_audioMixerGroup", m_audioMixerGroup);
	f("m_maxDistance", m_maxDistance);
}

// The mixer passed in isn't used: the output is the authored m_audioMixerGroup. Switching the
// pool's objects off is what makes them available to TakePoolSound.
void SfxManager::InitAudioManager(AudioMixer*) {
	ForgetLoadedClips();
	for (auto& sound : m_sources) {
		if (!sound) continue;
		sound->Object().SetActive(false);
		if (sound->Source()) sound->Source()->output = m_audioMixerGroup;
	}
	MeasureCamera();
}

// The objects' sounds hang under this manager, not under their objects, so they are destroyed here
// explicitly. Pool sounds are left as they are.
void SfxManager::OnChangeScene(int) {
	ForgetLoadedClips();
	for (auto& group : m_audioSourceTransform) group.DestroyAllSource();
	m_audioSourceTransform.clear();
	MeasureCamera();
}

void SfxManager::ForgetLoadedClips() {
	// Default clips are entered under their own name, while Clip enters loaded ones under the name
	// that was asked for.
	m_audioClips.clear();
	for (auto& clip : m_defaultClips)
		if (clip) m_audioClips[clip->name] = clip;
}

void SfxManager::MeasureCamera() {
	m_renderedCamera = Camera::Main();
	if (!m_renderedCamera) return;
	Vector2 view = m_renderedCamera->ViewSize();
	// Half the longer side of the view: 16 by 9 gives 8.
	m_cameraDistance = std::max(view.x, view.y) / 2;
}

float SfxManager::CountDistanceMod(const SceneObject& object) const {
	if (!m_renderedCamera) return 1;
	float distance = Distance(m_renderedCamera->Object().Position().XY(), object.Position().XY());
	return std::clamp(1 - (distance - m_cameraDistance) / m_maxDistance, 0.0f, 1.0f);
}

void SfxManager::UpdateAudio(float dt) {
	// Ranges are set before the sounds update, so these work with this step's distance. A group
	// whose object is gone keeps its last range but is still updated below.
	for (auto& group : m_audioSourceTransform)
		if (group.Transform() && group.HasActiveSound()) group.UpdateRange(CountDistanceMod(*group.Transform()));
	for (auto& sound : m_sources)
		if (sound) sound->UpdateSound(dt);
	for (auto& group : m_audioSourceTransform) group.UpdateSound(dt);
	// The test itself advances the timer, once for each entry. With an interval of 1 and steps of
	// 0.5, the name stays blocked at 0.5 and 1.0 and is free again at 1.5.
	std::erase_if(m_intervalData, [&](auto& blocked) { return !blocked.m_timer.UpdateTimer(dt); });
}

// ---- Playing

CSound* SfxManager::PlaySound(const std::string& audioClipName, SceneObject* sourceTransform, int loopCount,
	float delay, bool isFade, float usingInterval, const std::string& tag, Callback onStopCallback) {
	AudioClipPtr clip = Clip(audioClipName, sourceTransform);
	// Both checks come before a sound is taken, because taking one activates its object. A call
	// without an interval plays even while the name is blocked.
	if (!clip || (usingInterval > 0 && IsRefused(audioClipName))) return nullptr;
	CSound* sound = sourceTransform ? TakeSoundOf(*sourceTransform) : TakePoolSound();
	if (!sound) return nullptr;
	// Blocked only once a sound has been found, so a request that failed for lack of one can be
	// repeated at once.
	if (usingInterval > 0) m_intervalData.emplace_back(audioClipName, usingInterval);
	sound->PlaySound(std::move(clip), loopCount, isFade, delay, FadeInSpeed, tag, std::move(onStopCallback));
	return sound;
}

CSound* SfxManager::PlaySound(const SfxData& sfxData, SceneObject* sourceTransform, float usingInterval) {
	if (!Clip(sfxData.m_sfxName, sourceTransform)) return nullptr;
	if (sfxData.m_shouldStop) return StopAudioByName(sfxData.m_sfxName), nullptr;
	if (sfxData.m_shouldUnique && IsSoundPlaying(sfxData.m_sfxName)) return nullptr;
	// From repeats to plays: 0 becomes 1, 2 becomes 3, and any negative count becomes -1.
	int plays = sfxData.m_loopCount < 0 ? -1 : sfxData.m_loopCount + 1;
	return PlaySound(sfxData.m_sfxName, sourceTransform, plays, sfxData.m_delay, sfxData.m_isFadeOnPlay, usingInterval,
		sfxData.m_tag);
}

void SfxManager::PlaySound(const std::vector<SfxData>& sfxData, SceneObject* sourceTransform, float usingInterval) {
	// An entry that can't play doesn't hold up the others. With an interval, a name listed twice
	// is refused the second time if the first one played.
	for (auto& sfx : sfxData) PlaySound(sfx, sourceTransform, usingInterval);
}

AudioClipPtr SfxManager::Clip(const std::string& name, SceneObject* source) {
	if (name.empty()) return nullptr;
	if (auto known = m_audioClips.find(name); known != m_audioClips.end()) return known->second;
	AudioClipPtr clip = LoadClip(m_pathSfx + "/" + name, Missing::IsFine);
	// Only a clip that was found is remembered. A missing one is looked for again at each request.
	if (clip) return m_audioClips[name] = clip;
	bool isVoice = name.starts_with("vo_"); // they are recorded last
	if (!isVoice) ReportProblem("no sound \"" + name + "\"", source ? source : &Object());
	return nullptr;
}

bool SfxManager::IsRefused(const std::string& name) const {
	return std::ranges::any_of(m_intervalData, [&](auto& blocked) { return blocked.m_sfxName == name; });
}

// The pool doesn't grow: when all its sounds are in use, the request is dropped.
CSound* SfxManager::TakePoolSound() {
	for (auto& sound : m_sources) {
		if (!sound || sound->Object().IsSelfActive()) continue;
		sound->Object().SetActive(true);
		return sound;
	}
	return nullptr;
}

CSound* SfxManager::TakeSoundOf(SceneObject& object) {
	auto group = std::ranges::find(m_audioSourceTransform, &object, &SoundTransform::Transform);
	// Emplacing at the end of a std::list leaves iterators of a walk in progress valid.
	if (group == m_audioSourceTransform.end()) group = m_audioSourceTransform.emplace(group, object);
	if (CSound* sound = group->GetAvailableSound()) return sound;
	// Reached only when no sound is free, so the eleventh at once is dropped rather than cutting
	// off another.
	if (group->Sources().size() >= MaxSourceList) return nullptr;
	CSound* sound = group->GenerateNewSound(object, Object(), m_volume, CountDistanceMod(object));
	sound->Source()->output = m_audioMixerGroup;
	return sound;
}

// ---- Stopping

void SfxManager::StopAudioByName(
	const std::string& audioClipName, SceneObject* sourceTransform, bool isFade, float delay) {
	// This is a copy even when the pool is chosen, so erase_if below filters the copy and
	// m_sources stays whole.
	auto sounds = sourceTransform ? SoundsOfObjects() : m_sources;
	std::erase_if(sounds, [&](auto& sound) { return !sound || sound->GetAudioName() != audioClipName; });
	Stop(sounds, isFade, delay);
}

void SfxManager::StopAudioByTag(const std::string& tagName, SceneObject* sourceTransform, bool isFade, float delay) {
	auto sounds = sourceTransform ? SoundsOfObjects() : m_sources;
	std::erase_if(sounds, [&](auto& sound) { return !sound || sound->Tag() != tagName; });
	Stop(sounds, isFade, delay);
}

void SfxManager::StopAudioAt(const SceneObject& source, const std::string& audioClipName, bool isFade, float delay) {
	auto group = std::ranges::find(m_audioSourceTransform, &source, &SoundTransform::Transform);
	if (group == m_audioSourceTransform.end()) return;
	// Copied on purpose, though Sources returns a reference: the filter mustn't touch the group's
	// own list.
	auto sounds = group->Sources();
	std::erase_if(sounds, [&](auto& sound) { return !sound || sound->GetAudioName() != audioClipName; });
	Stop(sounds, isFade, delay);
}

void SfxManager::StopEndlessSounds(const SceneObject& player) {
	// Elements of an initializer list are const, so each is copied once more to be filtered.
	for (auto sounds : {m_sources, SoundsOfObjects()}) {
		std::erase_if(sounds, [&](auto& sound) {
			return !sound || !sound->IsEndless() || !sound->Player() || !sound->Player()->IsBelow(player);
		});
		Stop(sounds, false, 0);
	}
}

void SfxManager::StopAllAudio() {
	Stop(m_sources, false, 0);
	Stop(SoundsOfObjects(), false, 0);
}

void SfxManager::StopAllAudioFade() {
	for (auto sounds : {m_sources, SoundsOfObjects()}) {
		// A sound that still waits for its delay is left out here and isn't cancelled, unlike in
		// StopAllAudio.
		std::erase_if(sounds, [](auto& sound) { return !sound || !sound->IsPlaying(); });
		Stop(sounds, true, 0.5f);
	}
}

// Turns the length of the fade into a speed: 0.5 seconds gives 2 in volume per second. A length of
// 0 stops at once and so never reaches the division.
void SfxManager::Stop(const std::vector<Ref<CSound>>& sounds, bool isFade, float delay) {
	for (auto& sound : sounds) {
		if (!sound) continue;
		// One that still waits for its delay has nothing to fade, and must not begin.
		if (isFade && delay > 0 && sound->IsPlaying())
			sound->StopFadeSound(1 / delay, [sound] { sound->ResetSound(); });
		else sound->StopSoundImmediate();
	}
}

std::vector<Ref<CSound>> SfxManager::SoundsOfObjects() const {
	std::vector<Ref<CSound>> sounds;
	for (auto& group : m_audioSourceTransform)
		sounds.insert(sounds.end(), group.Sources().begin(), group.Sources().end());
	return sounds;
}

bool SfxManager::IsSoundPlaying(const std::string& audioClipName) const {
	auto plays = [&](auto& sound) { return sound && sound->IsPlaying() && sound->GetAudioName() == audioClipName; };
	// The list of the objects' sounds is built only if the pool has no match.
	return std::ranges::any_of(m_sources, plays) || std::ranges::any_of(SoundsOfObjects(), plays);
}

void SfxManager::SetVolume(float volume) {
	// Kept for sounds that TakeSoundOf generates later. Those that exist are told below.
	m_volume = volume;
	for (auto& sound : m_sources)
		if (sound) sound->SetVolume(volume);
	for (auto& group : m_audioSourceTransform) group.SetVolume(volume);
}

COMPONENT(SfxManager)

} // namespace Kestrane
