#include "engine/classes.h"
#include "props/behaviours/auto_tween.h"
#include "roleplay/model/utils.h"
#include "tween/tween_components.h"

namespace Kestrane::Fablion {

struct TweenableData {
	std::string m_tweenId;
	void List(Fields& f) { f("m_tweenId", m_tweenId); }
};

struct AudioVisualEv : BaseReceiverEv {
	TweenableData m_tween;
	Ref<FblAutoTween> m_autoTween; // instead of m_tween
	bool m_stopAllTweens = false;
	std::vector<std::string> m_tweensToStop;
	std::vector<SfxData> m_sfxs;
	TweenSenderEv m_onDoneTweenEv; // sent when m_tween has ended

	void List(Fields& f) {
		BaseReceiverEv::List(f);
		f("m_tween", m_tween), f("m_autoTween", m_autoTween), f("m_stopAllTweens", m_stopAllTweens);
		f("m_tweensToStop", m_tweensToStop), f("m_sfxs", m_sfxs), f("m_onDoneTweenEv", m_onDoneTweenEv);
	}
};

// Answers events with tweens and sounds. A flip-book that played last plays again on the next visit.
class FblAudioVisual : public FblComponentActive {
	std::vector<AudioVisualEv> m_audioVisualEvs;
	std::vector<std::string> m_onStartTweenIds;
	bool m_skipSpriteAnimOnLoad = false;
	std::string m_lastTween;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_audioVisualEvs", m_audioVisualEvs), f("m_onStartTweenIds", m_onStartTweenIds),
			f("m_skipSpriteAnimOnLoad", m_skipSpriteAnimOnLoad);
	}

	void InitComponent() override {
		for (auto& ev : m_audioVisualEvs)
			if (ev.m_autoTween) ev.m_autoTween->InitAutoTween(*Owner());
		if (!m_onStartTweenIds.empty()) Owner()->Tweener().PlayExistingTween(m_onStartTweenIds);
	}

	// Whoever showed its saved state at once may have ended a motion that should never end.
	void OnStartGame() override {
		for (auto& id : m_onStartTweenIds)
			for (TweenRef& tween : Owner()->Tweener().GetExistingTweens(id))
				if (tween->IsEndless() && !tween->IsPlaying()) Owner()->Tweener().PlayOnly({tween});
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		FblComponentActive::OnReceiveEvent(ev, scope);
		AudioVisualEv* answer = IsActive() ? FirstMatch(m_audioVisualEvs, ev, scope) : nullptr;
		if (answer) PlayAudioVisual(*answer);
		return answer;
	}

	void PlayAudioVisual(AudioVisualEv& e) {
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

	void Saved(Fields& f) override { f("m_lastTween", m_lastTween); }
	void OnLoaded() override {
		if (m_skipSpriteAnimOnLoad || m_lastTween.empty()) return;
		std::vector<TweenSpriteAnim*> flipBooks;
		FblUtils::GetComponentsInTransform(*Owner(), Owner()->Object(), flipBooks);
		auto isLast = [&](TweenSpriteAnim* flipBook) { return StringExt::IsEqual(flipBook->TweenId(), m_lastTween); };
		if (std::ranges::any_of(flipBooks, isLast)) Owner()->Tweener().PlayTween(m_lastTween);
	}
};

COMPONENT(FblAudioVisual)

} // namespace Kestrane::Fablion
