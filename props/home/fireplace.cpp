#include "engine/classes.h"
#include "engine/particles.h"
#include "props/home/tap_light.h"
#include "props/kitchen/cookware.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A fire that flickers, crackles and throws sparks. It smokes when it's put out. One that is a cooker, too, cooks while
// it burns, and takes nothing but food and pots.
class FblFireplace : public FblTapLight, public IUpdateableComponent, public IObjFallIntoSurfaceChecker {
	static constexpr float m_animationInterval = 0.1f;
	std::vector<SpritePtr> m_spriteAnimation;
	Ref<SpriteRenderer> m_mainSprite;
	Ref<ParticleSystem> m_particle; // none: a silent fire
	float ctr = 0;
	size_t index = 0;

public:
	void Authored(Fields& f) override {
		FblTapLight::Authored(f);
		f("m_spriteAnimation", m_spriteAnimation), f("m_mainSprite", m_mainSprite), f("m_particle", m_particle);
	}
	void OnStartGame() override {
		PlayParticle();
		if (auto* cooker = Owner()->GetFblComponent<FblCooker>()) cooker->CheckIfCanCookOnStartOnly(m_isOn);
	}
	bool IsValidFallingObj(FblObject& thing) override {
		return thing.GetFblComponent<ICookable>() || thing.GetFblComponent<FblCookware>();
	}
	void UpdateComponent(float dt) override {
		ctr -= dt;
		if (ctr > 0 || m_spriteAnimation.empty() || !m_mainSprite) return;
		index = (index + 1) % m_spriteAnimation.size();
		m_mainSprite->sprite = m_spriteAnimation[index];
		ctr = m_animationInterval;
	}

protected:
	void Switch() override {
		FblTapLight::Switch();
		PlayParticle();
		Heat();
		if (m_isOn || !m_particle || !GameController()) return;
		SceneObject& fire = m_particle->Object();
		GameController()->m_particlePool->PlayParticle("SmokeUnlit", fire.LocalPosition().XY(), fire.Parent(), true);
	}

private:
	void Heat() {
		auto* cooker = Owner()->GetFblComponent<FblCooker>();
		if (!cooker) return;
		Owner()->Parenting().Loop([&](FblObject& held) { // first: they cook what they hold
			if (auto* pot = held.GetFblComponent<FblCookware>()) pot->SetCanCook(m_isOn);
		});
		cooker->SetCanCook(m_isOn);
	}
	void PlayParticle() {
		if (!m_particle) return;
		StopSound("fire_place", true);
		if (m_isOn) {
			PlaySounds({SfxData("fire_place", -1, "")}, true);
			m_particle->Play();
		} else {
			m_particle->Stop();
		}
	}
};

COMPONENT(FblFireplace)

} // namespace Kestrane::Fablion
