#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/bgm_controller.h"

namespace Kestrane::Fablion {

// A tap brings the location's next piece of music, and silence after the last one. It swings while there is music.
class FblTapRadio : public FblComponentActive,
					public IRadio,
					public IUpdateableComponent,
					public IUserInputTap,
					public IOnExitCharPanel {
	Ref<SceneObject> m_bottomScaleArea; // its middle lies where the radio stands
	Ref<ParticleSystem> m_musicParticle;
	CTweenChainer m_tweener;

public:
	void Authored(Fields& f) override {
		f("m_bottomScaleArea", m_bottomScaleArea), f("m_musicParticle", m_musicParticle);
	}

	void InitComponent() override {
		if (!m_bottomScaleArea) return;
		m_tweener.Add(CTweenScale("tw_on", TargetType::Transform, *m_bottomScaleArea,
			{{{1, 0.9f}, 1, Easing::OutQuad}, {{1, 1.05f}, 0.5f, Easing::InQuad}, {{1, 0.95f}, 0.4f}, {{1, 1}, 0.2f}},
			-1));
		m_tweener.Add(CTweenScale("tw_off", *m_bottomScaleArea, {1, 1}, 0.2f));
		m_tweener.PlayExistingTween({"tw_on"});
	}
	void UpdateComponent(float dt) override { m_tweener.Update(dt); }
	void OnExitCharPanel() override { // somebody brings it in, perhaps after the music was switched off
		if (GameController() && !GameController()->GetBGMController().IsMusicOn()) SetOff();
	}

	void OnTap(Collider2D&) override {
		FblBGMController* music = GameController() ? &GameController()->GetBGMController() : nullptr;
		if (IsActive() && music && !music->Transition()) music->OnTap();
	}

	void SetOn() override {
		m_tweener.PlayExistingTween({"tw_on"});
		if (m_musicParticle) m_musicParticle->Play();
	}
	void SetOff() override {
		m_tweener.Stop();
		m_tweener.PlayExistingTween({"tw_off"});
		if (m_musicParticle) m_musicParticle->Stop();
	}
};

COMPONENT(FblTapRadio)

} // namespace Kestrane::Fablion
