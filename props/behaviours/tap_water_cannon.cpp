#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Sprays while it is on; its wheel spins up and down.
class FblTapWaterCannon : public FblComponentActive, public IUserInputTap, public IUpdateableComponent {
	std::vector<Ref<FblTapArea>> m_tapAreas;
	std::vector<Ref<ParticleSystem>> m_particlesToEmit;
	Ref<SceneObject> m_wheel;
	SfxData m_particleSfx{"bath_shower", ""};
	bool m_usingSfxTrans = false;
	float m_maxRPS = 1;          // turns a second; negative the other way round
	float m_rpsIncrement = 0.1f; // gained or lost in a second
	bool m_isPlaying = false;
	float m_currentRps = 0;

public:
	void Authored(Fields& f) override {
		f("m_tapAreas", m_tapAreas), f("m_particlesToEmit", m_particlesToEmit), f("m_wheel", m_wheel);
		f("m_particleSfx", m_particleSfx), f("m_usingSfxTrans", m_usingSfxTrans);
		f("m_maxRPS", m_maxRPS), f("m_rpsIncrement", m_rpsIncrement), f("m_isPlaying", m_isPlaying);
	}

	void OnStartGame() override {
		if (m_isPlaying) Play();
		else SetPlaying(m_particlesToEmit, false); // silences nobody: others may spray with the same sound
	}

	void OnTap(Collider2D& pressed) override {
		if (!IsOfAny(pressed, m_tapAreas)) return;
		m_isPlaying = !m_isPlaying;
		if (m_isPlaying) Play();
		else Stop();
	}

	void Play() {
		PlaySounds({m_particleSfx}, m_usingSfxTrans);
		SetPlaying(m_particlesToEmit, true);
	}

	void Stop() {
		StopSound(m_particleSfx.m_sfxName, m_usingSfxTrans);
		SetPlaying(m_particlesToEmit, false);
	}

	void UpdateComponent(float dt) override {
		if (!m_wheel || (!m_isPlaying && m_currentRps == 0)) return;
		float step = std::fabs(m_rpsIncrement) * dt, target = m_isPlaying ? m_maxRPS : 0;
		m_currentRps =
			m_currentRps < target ? std::min(m_currentRps + step, target) : std::max(m_currentRps - step, target);
		m_wheel->SetLocalAngle(m_wheel->LocalAngle() + m_currentRps * 360 * dt);
	}

	void Saved(Fields& f) override { f.Flag("m_isPlaying", m_isPlaying); }
};

COMPONENT(FblTapWaterCannon)

} // namespace Kestrane::Fablion
