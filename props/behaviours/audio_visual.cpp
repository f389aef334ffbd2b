#include "props/behaviours/audio_visual.h"
#include "engine/classes.h"
#include "tween/tween_components.h"

namespace Kestrane::Fablion {

void FblAudioVisual::Authored(Fields& f) {
	f("m_audioVisualEvs", m_audioVisualEvs), f("m_onStartTweenIds", m_onStartTweenIds),
		f("m_skipSpriteAnimOnLoad", m_skipSpriteAnimOnLoad);
}

void FblAudioVisual::InitComponent() {
	for (auto& ev : m_audioVisualEvs)
		if (ev.m_autoTween) ev.m_autoTween->InitAutoTween(*Owner());
	if (!m_onStartTweenIds.empty()) Owner()->Tweener().PlayExistingTween(m_onStartTweenIds);
}

// Whoever showed its saved state at once may have ended a motion that should never end.
void FblAudioVisual::OnStartGame() {
	for (auto& id : m_onStartTweenIds)
		for (TweenRef& tween : Owner()->Tweener().GetExistingTweens(id))
			if (tween->IsEndless() && !tween->IsPlaying()) Owner()->Tweener().PlayOnly({tween});
}

bool FblAudioVisual::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	AudioVisualEv* answer = IsActive() ? FirstMatch(m_audioVisualEvs, ev, scope) : nullptr;
	if (answer) PlayAudioVisual(*answer);
	return answer;
}

void FblAudioVisual::PlayAudioVisual(AudioVisualEv& e) {
	FblTween& tweener = Owner()->Tweener();
	FblAutoTween* autoTween = e.m_autoTween;
	if (e.m_stopAllTweens) {
		tweener.Stop();
		if (autoTween) autoTween->StopAutoTween();
	} else {
		for (auto& id : e.m_tweensToStop) tweener.StopTween(id);
		if (autoTween) autoTween->PlayAutoTween();
	}
	if (!autoTween && !e.m_tween.m_tweenId.empty()) {
		m_lastTween = e.m_tween.m_tweenId;
		tweener.PlayTween(m_lastTween, [this, done = e.m_onDoneTweenEv]() mutable { BroadcastEvent(done); });
	}
	PlaySounds(e.m_sfxs);
}

void FblAudioVisual::PlayTweenOf(const std::string& eventId) {
	auto answer = std::ranges::find(m_audioVisualEvs, eventId, &AudioVisualEv::m_eventId);
	if (answer != m_audioVisualEvs.end()) Owner()->Tweener().PlayTween(answer->m_tween.m_tweenId);
}

void FblAudioVisual::OnLoaded() {
	if (m_skipSpriteAnimOnLoad || m_lastTween.empty()) return;
	std::vector<TweenSpriteAnim*> flipBooks;
	FblUtils::GetComponentsInTransform(*Owner(), Owner()->Object(), flipBooks);
	auto isLast = [&](TweenSpriteAnim* flipBook) { return StringExt::IsEqual(flipBook->TweenId(), m_lastTween); };
	if (std::ranges::any_of(flipBooks, isLast)) Owner()->Tweener().PlayTween(m_lastTween);
}

COMPONENT(FblAudioVisual)

} // namespace Kestrane::Fablion
