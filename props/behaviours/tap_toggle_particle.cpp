#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A tap switches particles and their sound on and off.
class FblTapToggleParticle : public FblComponentActive, public IUserInputTap {
	std::vector<Ref<FblTapArea>> m_tapAreas;
	std::vector<Ref<ParticleSystem>> m_particlesToEmit;
	SfxData m_particleSfx{"bath_shower", ""};
	bool m_isPlaying = false;

public:
	void Authored(Fields& f) override {
		f("m_tapAreas", m_tapAreas), f("m_particlesToEmit", m_particlesToEmit);
		f("m_particleSfx", m_particleSfx), f("m_isPlaying", m_isPlaying);
	}

	void OnTap(Collider2D& pressed) override {
		if (m_particlesToEmit.empty() || !IsOfAny(pressed, m_tapAreas)) return;
		m_isPlaying = !m_isPlaying;
		if (m_isPlaying) PlaySounds({m_particleSfx}, true);
		else StopSound(m_particleSfx.m_sfxName, true);
		ToggleParticle();
	}

	void ToggleParticle() { SetPlaying(m_particlesToEmit, m_isPlaying); }

	void Saved(Fields& f) override { f.Flag("m_isPlaying", m_isPlaying); }
	void OnLoaded() override { ToggleParticle(); }
	void OnStartGame() override {
		if (m_isPlaying) PlaySounds({m_particleSfx}, true);
	}
};

COMPONENT(FblTapToggleParticle)

} // namespace Kestrane::Fablion
