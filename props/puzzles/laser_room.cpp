#include "engine/classes.h"
#include "engine/draw.h"
#include "props/puzzles/combination_reader.h"

namespace Kestrane::Fablion {

// Laser beams and a blinking alarm, until its lock hears the right combination.
class FblLaserRoom : public FblCombinationReader {
	static constexpr float m_fadeInterval = 0.5f, m_delayBetweenLaser = 0.25f;
	std::vector<Ref<SpriteRenderer>> m_lasers;
	Ref<SpriteRenderer> m_alarmLight;
	bool m_alarmOn = false;
	RoutineHandle m_blinking;
	std::vector<RoutineHandle> m_fading; // lasers

public:
	void Authored(Fields& f) override { f("m_lasers", m_lasers), f("m_alarmLight", m_alarmLight); }
	void InitComponent() override { SetAlarm(true); }
	std::string ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool isEditorSave) override {
		return isEditorSave || m_alarmOn ? "1" : "0";
	}
	void ComponentJsonRead(const std::string& text, IDataSerializer&) override {
		if (text == "0" || text == "1") m_alarmOn = text == "1";
		if (!m_alarmOn) m_blinking.Stop(), SetLight(0);
		for (SpriteRenderer* laser : m_lasers) {
			if (laser) laser->color.a = m_alarmOn ? 1 : 0;
			BroadcastEvent(BaseSenderEv(m_alarmOn ? "ev_on" : "ev_off"));
		}
	}

	void ReadCombination(bool isRight) override {
		for (auto& fading : std::exchange(m_fading, {})) fading.Stop();
		for (size_t i = 0; i < m_lasers.size(); i++) {
			m_fading.push_back(Start(LaserTransition(m_lasers[i], isRight ? 0 : 1, float(i) * m_delayBetweenLaser)));
			BroadcastEvent(BaseSenderEv(isRight ? "ev_off" : "ev_on"));
			SetAlarm(!isRight);
		}
	}

private:
	void SetAlarm(bool isOn) {
		if (m_alarmOn == isOn) return;
		m_alarmOn = isOn;
		m_blinking.Stop();
		SetLight(0);
		if (isOn) return Restart(m_blinking, Blink());
		PlaySound("arcade_correct");
		PlaySounds({SfxData("cling", false, 0.1f, "")});
	}
	Routine Blink() {
		for (;;) {
			PlaySound("alarm_laser", true);
			co_await Glide(0, 1, m_fadeInterval, [this](float alpha) { SetLight(alpha); });
			co_await Glide(1, 0, m_fadeInterval, [this](float alpha) { SetLight(alpha); });
		}
	}
	void SetLight(float alpha) {
		if (m_alarmLight) m_alarmLight->color.a = alpha;
	}
	Routine LaserTransition(Ref<SpriteRenderer> laser, float to, float delay) {
		co_await Seconds(delay);
		if (!laser) co_return;
		auto fade = [laser](float alpha) {
			if (laser) laser->color.a = alpha;
		};
		co_await Glide(laser->color.a, to, m_fadeInterval, fade);
	}
};

COMPONENT(FblLaserRoom)

} // namespace Kestrane::Fablion
