#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A tap sets off a burst of particles with a sound; the next one counts when they have gone.
class FblTapEmitParticle : public FblComponentActive, public IUserInputTap, public IUpdateableComponent {
	std::vector<Ref<FblTapArea>> m_tapAreas;
	std::vector<Ref<ParticleSystem>> m_particlesToEmit; // the first decides when it is over
	SfxData m_particleSfx{"bath_shower", ""};
	bool m_usingSfxTrans = false;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_tapAreas", m_tapAreas), f("m_particlesToEmit", m_particlesToEmit);
		f("m_particleSfx", m_particleSfx), f("m_usingSfxTrans", m_usingSfxTrans);
	}

	void OnTap(Collider2D& pressed) override {
		if (m_isBusy || !IsOfAny(pressed, m_tapAreas)) return;
		m_isBusy = true;
		PlaySounds({m_particleSfx}, m_usingSfxTrans);
		OnBurst();
		SetPlaying(m_particlesToEmit, true);
	}

	void UpdateComponent(float) override {
		if (!m_isBusy) return; // an idle one must not silence others that play a sound of this name
		ParticleSystem* first = m_particlesToEmit.empty() ? nullptr : m_particlesToEmit.front().Get();
		if (!first || !first->IsAlive()) OnStopParticle();
	}

	void OnStopParticle() {
		m_isBusy = false;
		StopSound(m_particleSfx.m_sfxName, m_usingSfxTrans);
	}

protected:
	virtual void OnBurst() {}
};

// And a tween with it.
class FblTapPlayTweenAndParticle : public FblTapEmitParticle {
	std::string m_tweenToPlay;

public:
	void Authored(Fields& f) override {
		FblTapEmitParticle::Authored(f);
		f("m_tweenToPlay", m_tweenToPlay);
	}

protected:
	void OnBurst() override { Owner()->Tweener().PlayTween(m_tweenToPlay); }
};

COMPONENT(FblTapEmitParticle)
COMPONENT(FblTapPlayTweenAndParticle)

} // namespace Kestrane::Fablion
