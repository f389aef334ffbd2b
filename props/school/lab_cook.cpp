#include "engine/classes.h"
#include "engine/particles.h"
#include "props/home/tap_light.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Held over the lit burner it bubbles over, in the colour of what is in it.
class LabFlask : public FblComponentActive, public IMoveColliderTrigger {
public:
	Color m_liquidColor;

	void Authored(Fields& f) override { f("m_liquidColor", m_liquidColor); }
	void OnDragged(const ColliderTriggerData& data) override;
};

// A burner: a tap lights it.
class LabCook : public FblTapLight, public IUpdateableComponent {
	static constexpr float m_animationInterval = 0.1f;
	std::vector<SpritePtr> m_spriteAnimation; // the flame's pictures, in turn
	Ref<SpriteRenderer> m_mainSprite;
	Ref<ParticleSystem> m_labParticle;
	SfxData m_burstSfx;
	float m_time = 0;

public:
	void Authored(Fields& f) override {
		FblTapLight::Authored(f);
		f("m_spriteAnimation", m_spriteAnimation), f("m_mainSprite", m_mainSprite);
		f("m_labParticle", m_labParticle), f("m_burstSfx", m_burstSfx);
	}
	void UpdateComponent(float dt) override {
		if (m_spriteAnimation.empty()) return;
		m_time += dt;
		m_mainSprite->sprite = m_spriteAnimation[size_t(m_time / m_animationInterval) % m_spriteAnimation.size()];
	}

	void ShowParticle(const LabFlask& flask) {
		if (!m_isOn) return;
		m_labParticle->startColor = {{0, flask.m_liquidColor}};
		m_labParticle->Play();
		StopSound(m_burstSfx.m_sfxName, true);
		PlaySounds({m_burstSfx}, true);
	}

protected:
	void Switch() override {
		FblTapLight::Switch();
		if (m_isOn) PlaySound("fire_start");
		else m_labParticle->Stop();
	}
};

void LabFlask::OnDragged(const ColliderTriggerData& data) {
	if (auto* burner = data.placeOwner.GetFblComponent<LabCook>()) burner->ShowParticle(*this);
}

COMPONENT(LabFlask)
COMPONENT(LabCook)

} // namespace Kestrane::Fablion
