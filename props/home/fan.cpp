#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/tap_switch.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// Its blades turn faster and faster, and run down when it's off. Or its pictures follow one another.
class FblFan : public FblTapSwitch, public IUpdateableComponent, public ITrashTrigger, public IOnEnterCharPanel {
	Ref<SceneObject> m_fan; // the blades
	bool m_isUsingSprite = false;
	std::vector<SpritePtr> m_sprites;
	Ref<SpriteRenderer> m_fanSprite;

	static constexpr float m_firstSpeed = 50, m_maxSpeed = 2000; // degrees per second
	static constexpr float m_speedUp = 10, m_slowDown = 30;      // each step
	static constexpr float m_frameTime = 0.1f;
	float m_rotationSpeed = 0; // 0: the blades rest
	std::optional<Timer> m_timer;
	int m_currentSprite = 0;

public:
	void Authored(Fields& f) override {
		f("m_fan", m_fan), f("m_isUsingSprite", m_isUsingSprite), f("m_sprites", m_sprites);
		f("m_fanSprite", m_fanSprite);
	}
	void InitComponent() override {
		if (m_isUsingSprite) ShowFrame(0);
	}
	void OnStartGame() override {
		if (m_isOn) Hum();
	}
	void UpdateComponent(float dt) override {
		if (m_isUsingSprite) ShowFrames(dt);
		else Turn(dt);
	}

	void OnItemTrashed(FblObject& item) override {
		if (&item == Owner()) SwitchOff();
	}
	void OnEnterCharPanel() override { SwitchOff(); }

protected:
	void Switch() override {
		if (m_isOn) PlaySound("tap_fan"), Hum();
		else StopSound("fan", true);
		ShowAtOnce();
	}
	void ShowAtOnce() override {
		m_timer.reset();
		if (m_isOn && m_isUsingSprite) m_timer.emplace(m_frameTime);
		if (m_isOn) m_rotationSpeed = m_firstSpeed;
	}

private:
	void Hum() { PlaySounds({SfxData("fan", -1, "")}, true); }
	void SwitchOff() {
		m_isOn = false;
		Switch();
	}

	void Turn(float dt) {
		if (!m_fan || m_rotationSpeed <= 0) return;
		m_fan->SetLocalAngle(m_fan->LocalAngle() + m_rotationSpeed * dt);
		m_rotationSpeed = m_isOn ? std::min(m_rotationSpeed + m_speedUp, m_maxSpeed) : m_rotationSpeed - m_slowDown;
	}

	void ShowFrames(float dt) {
		if (!m_timer || m_timer->UpdateTimer(dt)) return;
		m_timer.emplace(m_frameTime);
		ShowFrame(m_currentSprite + 1);
	}
	void ShowFrame(int frame) {
		if (m_sprites.empty() || !m_fanSprite) return;
		m_currentSprite = frame % int(m_sprites.size());
		m_fanSprite->sprite = m_sprites[m_currentSprite];
	}
};

COMPONENT(FblFan)

} // namespace Kestrane::Fablion
