#include "engine/classes.h"
#include "engine/particles.h"
#include "props/behaviours/saved_angle.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A spinner: a tap drives it for a moment, then it runs down.
class FblSpinWheel : public FblComponentActive, public IUpdateableComponent, public IUserInputTap {
	Ref<SceneObject> m_target;
	Ref<ParticleSystem> m_particle;
	float m_maxRps = 5;    // turns per second
	float m_rpsAccel = 10; // gained and lost in a second
	float m_spinningTime = 1.2f;
	std::vector<SfxData> m_onSpinSfx;
	float m_currentRps = 0, m_timeLeft = 0;
	bool m_isSpinning = false; // driven

public:
	void Authored(Fields& f) override {
		f("m_target", m_target), f("m_particle", m_particle), f("m_maxRps", m_maxRps), f("m_rpsAccel", m_rpsAccel);
		f("m_spinningTime", m_spinningTime), f("m_onSpinSfx", m_onSpinSfx);
	}
	void Saved(Fields& f) override { SavedAngle(f, m_target); }

	void OnTap(Collider2D&) override {
		if (m_isSpinning || m_currentRps > 0) return;
		m_isSpinning = true;
		m_timeLeft = m_spinningTime;
		if (m_particle) m_particle->Play();
		PlaySounds(m_onSpinSfx);
	}
	void UpdateComponent(float dt) override {
		float change = m_rpsAccel * dt;
		if (m_isSpinning) {
			if (m_timeLeft > 0) m_timeLeft -= dt;
			else m_isSpinning = false;
			m_currentRps = std::min(m_currentRps + change, m_maxRps);
		} else {
			m_currentRps = std::max(m_currentRps - change, 0.0f);
		}
		if (m_target && m_currentRps > 0) m_target->SetLocalAngle(m_target->LocalAngle() + m_currentRps * 360 * dt);
	}
};

COMPONENT(FblSpinWheel)

} // namespace Kestrane::Fablion
