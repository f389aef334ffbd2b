#include "engine/classes.h"
#include "engine/log.h"
#include "props/behaviours/audio_visual.h"
#include "props/rides/path_track.h"

namespace Kestrane::Fablion {

// The lever beside a track: events start it and bring it to a stop, gently.
class FblTrackToggle : public FblComponentActive {
	std::vector<BaseReceiverEv> m_eventReceiver;
	Ref<FblPathTrack> m_track;
	Ref<FblAudioVisual> m_toggleSource; // shows whether it's on
	float m_toggleDuration = 0.5f;
	std::string m_turnOnEv = "ev_on", m_turnOffEv = "ev_off";
	bool m_startOn = true;
	bool m_isOn = true;

public:
	void Authored(Fields& f) override {
		f("m_eventReceiver", m_eventReceiver), f("m_track", m_track), f("m_toggleSource", m_toggleSource);
		f("m_toggleDuration", m_toggleDuration), f("m_turnOnEv", m_turnOnEv), f("m_turnOffEv", m_turnOffEv);
		f("m_startOn", m_startOn);
	}
	void InitComponent() override { m_isOn = m_startOn; }
	void Saved(Fields& f) override { f.Flag("m_isOn", m_isOn); }

	void OnStartGame() override {
		if (m_toggleSource) m_toggleSource->PlayTweenOf(m_isOn ? m_turnOnEv : m_turnOffEv);
		if (m_track) m_track->SetSpeedModifier(m_isOn);
	}

	// Whatever else it listens to starts it.
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!FirstMatch(m_eventReceiver, ev, scope)) return false;
		LogInfo("Toggle Trigger " + ev.m_eventId);
		m_isOn = ev.m_eventId != m_turnOffEv;
		StopRoutines();
		Start(ChangeSpeed());
		return false;
	}

private:
	Routine ChangeSpeed() {
		float speed = m_track ? std::clamp(m_track->SpeedModifier(), 0.0f, 1.0f) : m_isOn;
		co_await Glide(speed, m_isOn, m_toggleDuration, [this](float now) {
			if (m_track) m_track->SetSpeedModifier(now);
		});
	}
};

COMPONENT(FblTrackToggle)

} // namespace Kestrane::Fablion
