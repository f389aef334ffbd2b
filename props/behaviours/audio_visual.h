#pragma once

#include "props/behaviours/auto_tween.h"
#include "roleplay/model/own_tree.h"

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
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void PlayAudioVisual(AudioVisualEv& e);
	void PlayTweenOf(const std::string& eventId); // without its sounds
	void Saved(Fields& f) override { f("m_lastTween", m_lastTween); }
	void OnLoaded() override;

private:
	std::vector<AudioVisualEv> m_audioVisualEvs;
	std::vector<std::string> m_onStartTweenIds;
	bool m_skipSpriteAnimOnLoad = false;
	std::string m_lastTween;
};

} // namespace Kestrane::Fablion
