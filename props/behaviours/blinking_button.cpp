#include "props/behaviours/blinking_button.h"
#include "engine/classes.h"
#include "framework/timer.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Its lights blink as long as its trigger is ready, and then an event of its own sets that off.
class FblBlinkingButton : public FblComponentActive, public IUpdateableComponent {
	static constexpr float m_lightInterval = 0.6f;
	Ref<SceneObject> m_lights, m_triggerObject;
	BaseReceiverEv m_eventReciever;

	Ref<IBlinkingTrigger> m_trigger;
	bool m_isOn = false;
	std::optional<Timer> m_lightTimer;

public:
	void Authored(Fields& f) override {
		f("m_lights", m_lights), f("m_eventReciever", m_eventReciever), f("m_triggerObject", m_triggerObject);
	}

	void InitComponent() override {
		m_trigger = m_triggerObject ? m_triggerObject->Get<IBlinkingTrigger>() : nullptr;
		m_isOn = m_trigger && m_trigger->GetActiveTrigger();
		if (m_isOn) m_lightTimer.emplace(m_lightInterval);
		else ShowLights(false);
	}

	void UpdateComponent(float dt) override {
		if (m_lightTimer && !m_lightTimer->UpdateTimer(dt)) {
			m_lightTimer.emplace(m_lightInterval);
			ShowLights(m_lights && !m_lights->IsSelfActive());
		}
		if (m_trigger) SetOn(m_trigger->GetActiveTrigger());
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!m_isOn || !m_trigger || !m_eventReciever.Matches(ev, scope)) return false;
		m_trigger->DoTrigger();
		return true;
	}

private:
	void SetOn(bool isOn) {
		if (isOn == m_isOn) return;
		m_isOn = isOn;
		if (isOn) m_lightTimer.emplace(m_lightInterval);
		else m_lightTimer.reset();
		ShowLights(isOn);
	}
	void ShowLights(bool isShown) {
		if (m_lights) m_lights->SetActive(isShown);
	}
};

COMPONENT(FblBlinkingButton)

} // namespace Kestrane::Fablion
