/*
 * Plays music through a single CSound, which UpdateAudio moves on. A request finds its clip by
 * name and starts it at once when the source is silent; otherwise it leaves a callback that starts
 * it after the fade-out. Such a change therefore needs UpdateAudio to go on being called.
 */
#include "framework/bgm_manager.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "framework/string_ext.h"

namespace Kestrane {

void BgmManager::Authored(Fields& f) {
	f("m_gameplaySceneName", m_gameplaySceneName);
	f("m_audioMixerGroup", m_audioMixerGroup);
	f("m_sourceSound", m_sourceSound);
	f("m_allBGM", m_allBGM);
	f("m_sceneBGMData", m_sceneBGMData);
	f("m_path", m_path);
}

void BgmManager::InitAudioManager(AudioMixer*) {
	if (m_sourceSound && m_sourceSound->Source()) m_sourceSound->Source()->output = m_audioMixerGroup;
}

void BgmManager::UpdateAudio(float dt) {
	if (m_sourceSound && m_sourceSound->Object().IsActive()) m_sourceSound->UpdateSound(dt);
}

void BgmManager::ChangeBGM(int indexScene, const std::string& gameplaySceneName) {
	std::string id = World::Current().SceneName(indexScene);
	if (StringExt::IsEqual(id, m_gameplaySceneName)) id = gameplaySceneName;
	// The first entry that matches wins; a later one with the same id is not reached.
	for (auto& music : m_sceneBGMData)
		if (StringExt::IsEqual(music.m_sceneID, id)) return Play(music.m_bgmName, 1);
}

void BgmManager::Play(const std::string& bgmName, int fadePrev) {
	AudioClipPtr clip = Clip(bgmName);
	if (!clip || !m_sourceSound) return;
	// This also holds between StartPiece and the next update, when the source is still stopped: a
	// second Play then replaces the first without a fade.
	if (!m_sourceSound->IsPlaying() || m_sourceSound->Volume() <= 0) return StartPiece(clip);
	// A further Play during the fade replaces this callback, so the last request wins.
	m_sourceSound->StopFadeSound(float(fadePrev), [this, clip] { StartPiece(clip); });
}

AudioClipPtr BgmManager::Clip(const std::string& name) {
	if (auto known = m_audioClips.find(name); known != m_audioClips.end()) return known->second;
	AudioClipPtr clip = LoadClip(m_path + "/" + name, Missing::IsFine);
	// A miss is not stored, so the next request for the name searches and reports again.
	if (!clip) return ReportProblem("no music \"" + name + "\"", &Object()), nullptr;
	return m_audioClips[name] = clip;
}

void BgmManager::StartPiece(AudioClipPtr clip) {
	// ResetSound switches the object off and UpdateAudio passes over an inactive one, so without
	// this the piece would never begin.
	m_sourceSound->Object().SetActive(true);
	// Rises by 1 per second: a volume of 0.5 is reached after half a second.
	m_sourceSound->PlaySound(std::move(clip), -1, true, 0, 1);
}

void BgmManager::Stop(int fadeSpeed, Callback onFadeOutDone) {
	auto silence = [this, done = std::move(onFadeOutDone)] {
		// Comes before done, which may start a new piece that a later reset would wipe out.
		if (m_sourceSound) m_sourceSound->ResetSound();
		if (done) done();
	};
	bool isSilent = !m_sourceSound || !m_sourceSound->Object().IsActive(); // then no fade would ever end
	if (fadeSpeed == -1 || isSilent) silence();
	else m_sourceSound->StopFadeSound(float(fadeSpeed), silence);
}

void BgmManager::Fade(AudioFadeType fadeType, float fadeSpeed) {
	if (m_sourceSound) m_sourceSound->FadeSound(fadeType, fadeSpeed);
}

std::string BgmManager::CurrentBGM() const { return m_sourceSound ? m_sourceSound->GetAudioName() : std::string(); }

int BgmManager::CurrentBGMIndex() const {
	auto found = std::ranges::find(m_allBGM, CurrentBGM());
	return found == m_allBGM.end() ? -1 : int(found - m_allBGM.begin());
}

float BgmManager::Volume() const { return m_sourceSound ? m_sourceSound->Volume() : 0; }

void BgmManager::SetVolume(float volume) {
	if (m_sourceSound) m_sourceSound->SetVolume(volume);
}

COMPONENT(BgmManager)

} // namespace Kestrane
