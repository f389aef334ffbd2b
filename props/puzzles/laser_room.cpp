#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/draw.h"
#include "props/puzzles/combination_reader.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// Laser beams and a blinking alarm, until its lock hears the right combination.
class FblLaserRoom : public FblCombinationReader, public IUpdateableComponent {
	static constexpr float m_fadeInterval = 0.5f, m_delayBetweenLaser = 0.25f;
	std::vector<Ref<SpriteRenderer>> m_lasers;
	Ref<SpriteRenderer> m_alarmLight;
	bool m_alarmOn = false;
	bool m_lightModeOn = false; // it grows bright
	std::shared_ptr<InterpolationFloat> m_interFade;

public:
	void Authored(Fields& f) override {
		FblCombinationReader::Authored(f);
		f("m_lasers", m_lasers), f("m_alarmLight", m_alarmLight);
	}
	void InitComponent() override { SetAlarm(true); }
	std::string ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool isEditorSave) override {
		return isEditorSave || m_alarmOn ? "1" : "0";
	}
	void ComponentJsonRead(const std::string& text, IDataSerializer&) override {
		if (text == "0" || text == "1") m_alarmOn = text == "1";
		if (!m_alarmOn) m_interFade = nullptr, SetLight(0);
		for (SpriteRenderer* laser : m_lasers) {
			if (laser) laser->color.a = m_alarmOn ? 1 : 0;
			BroadcastEvent(BaseSenderEv(m_alarmOn ? "ev_on" : "ev_off"));
		}
	}

	void ReadCombination(bool isRight) override {
		StopRoutines();
		for (size_t i = 0; i < m_lasers.size(); i++) {
			if (m_lasers[i]) Start(LaserTransition(m_lasers[i], isRight ? 0 : 1, float(i) * m_delayBetweenLaser));
			BroadcastEvent(BaseSenderEv(isRight ? "ev_off" : "ev_on"));
			SetAlarm(!isRight);
		}
	}
	void UpdateComponent(float dt) override {
		if (auto fade = m_interFade) fade->Run(dt); // its end begins the next
	}

private:
	void SetAlarm(bool isOn) {
		if (m_alarmOn == isOn) return;
		m_alarmOn = isOn;
		m_interFade = nullptr;
		SetLight(0);
		if (isOn) return Blink(true);
		PlaySound("arcade_correct");
		PlaySounds({SfxData("cling", false, 0.1f, "")});
	}
	void Blink(bool isGrowing) {
		m_lightModeOn = isGrowing;
		if (isGrowing) PlaySound("alarm_laser", true);
		m_interFade = std::make_shared<InterpolationFloat>(isGrowing ? 0 : 1, isGrowing ? 1 : 0, m_fadeInterval);
		m_interFade->OnLerp([this](float alpha) { SetLight(alpha); });
		m_interFade->OnDone([this] { Blink(!m_lightModeOn); });
	}
	void SetLight(float alpha) {
		if (m_alarmLight) m_alarmLight->color.a = alpha;
	}
	Routine LaserTransition(Ref<SpriteRenderer> laser, float to, float delay) {
		co_await Seconds(delay);
		for (float change = StepTime / m_fadeInterval; laser && laser->color.a != to;) {
			float& alpha = laser->color.a;
			alpha = std::clamp(to, alpha - change, alpha + change);
			co_await NextStep();
		}
	}
};

COMPONENT(FblLaserRoom)

} // namespace Kestrane::Fablion
