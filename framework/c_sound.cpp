/*
 * Leads one audio source through delay, repeats and fades. PlaySound only sets the state;
 * UpdateSound then waits out the delay, moves the fade and takes a source that isn't playing for a
 * play that has ended, which is also how the first play begins. ResetSound returns everything to
 * rest and switches the object off.
 */
#include "framework/c_sound.h"
#include "engine/classes.h"

namespace Kestrane {

void CSound::Authored(Fields& f) { f("m_audioSource", m_audioSource); }

void CSound::PlaySound(AudioClipPtr clip, int loopCount, bool isFadeInOnPlay, float delay, float fadeSpeed,
	const std::string& tag, Callback onStopCallback) {
	if (!m_audioSource) return;
	m_audioSource->Stop();
	m_audioSource->clip = std::move(clip);
	m_delayTimer.reset();
	if (delay > 0) m_delayTimer.emplace(delay);
	m_tag = tag;
	m_loopCount = loopCount;
	m_player = nullptr;
	m_fadeSpeed = fadeSpeed;
	m_onDoneFadeOutCallback = {}; // it belonged to the sound before
	if (isFadeInOnPlay) m_volume = 0, m_fadeState = AudioFadeType::IN;
	if (onStopCallback) m_onStopCallback = std::move(onStopCallback);
}

void CSound::UpdateSound(float dt) {
	if (!m_audioSource) return;
	if (m_delayTimer) {
		// The update that ends the wait returns as well, so the clip starts one update later.
		if (!m_delayTimer->UpdateTimer(dt)) m_delayTimer.reset();
		return;
	}
	UpdateFade(dt);
	if (m_delayTimer) return; // the end of the fade began something new
	if (!m_audioSource->IsPlaying()) Ended();
	ApplyVolume();
}

void CSound::UpdateFade(float dt) {
	if (m_fadeState == AudioFadeType::IN) {
		if (m_volume < m_maxVolume) m_volume = std::min(m_volume + m_fadeSpeed * dt, m_maxVolume);
		else m_fadeState = AudioFadeType::NONE;
	} else if (m_fadeState == AudioFadeType::OUT) {
		if (m_volume > 0) {
			m_volume -= m_fadeSpeed * dt;
			// The end is noticed one update later: from 0.05, at speed 1 and 0.1 seconds, the
			// volume goes to -0.05 now, and the callback runs next time. ApplyVolume keeps the
			// negative value from the source.
			return;
		}
		m_fadeState = AudioFadeType::NONE;
		// Taken out first, because the callback may call PlaySound or ResetSound, and both empty
		// this member.
		if (auto done = std::exchange(m_onDoneFadeOutCallback, {})) done();
	}
}

void CSound::Ended() {
	// The first play counts too: with 1, the first update lowers it to 0 and starts the clip, and
	// the next end resets.
	if (m_loopCount != 0) {
		if (m_loopCount > 0) m_loopCount--;
		return ReplaySound();
	}
	auto stopped = std::exchange(m_onStopCallback, {});
	ResetSound(); // first: the callback may start the next sound here
	if (stopped) stopped();
}

void CSound::ReplaySound() {
	if (m_audioSource) m_audioSource->Play();
}

void CSound::ResetSound() {
	if (!m_audioSource || !m_audioSource->clip) return;
	m_audioSource->Stop();
	m_audioSource->clip = nullptr;
	m_delayTimer.reset();
	m_loopCount = 0;
	m_fadeState = AudioFadeType::NONE;
	// A fade may have left it at 0, and a sound that doesn't fade in starts from the present
	// volume.
	m_volume = m_maxVolume;
	m_onDoneFadeOutCallback = {};
	m_onStopCallback = {};
	m_tag.clear();
	Object().SetActive(false);
}

void CSound::StopFadeSound(float fadeSpeed, Callback onFadeOutCallback) {
	m_onDoneFadeOutCallback = std::move(onFadeOutCallback);
	FadeSound(AudioFadeType::OUT, fadeSpeed);
}

void CSound::FadeSound(AudioFadeType fadeType, float fadeSpeed) {
	m_fadeState = fadeType;
	m_fadeSpeed = fadeSpeed;
}

bool CSound::IsPlaying() const { return m_audioSource && m_audioSource->IsPlaying(); }

std::string CSound::GetAudioName() const {
	return m_audioSource && m_audioSource->clip ? m_audioSource->clip->name : std::string();
}

void CSound::SetVolume(float volume) {
	// A fade-in is cut short by this, as it stands at its goal at once; a fade-out goes on from
	// the new value.
	m_maxVolume = m_volume = volume;
	ApplyVolume();
}

void CSound::SetRangeModVolume(float mod) {
	m_rangeVolumeMod = std::clamp(mod, 0.0f, 1.0f);
	ApplyVolume();
}

void CSound::ApplyVolume() {
	// Fade and distance are kept apart and meet only here: 0.5 times 0.8 gives 0.4.
	if (m_audioSource) m_audioSource->volume = std::clamp(m_rangeVolumeMod * m_volume, 0.0f, 1.0f);
}

COMPONENT(CSound)

} // namespace Kestrane
