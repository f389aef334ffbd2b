#include "engine/classes.h"
#include "engine/particles.h"
#include "props/salon/pets.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// A bath for pets with bubbles, brushes and a shower. The shower runs until it's switched off, also while the child is
// away.
class PetWashingMachine : public FblComponentActive, public IUserInputTap, public IObjFallIntoSurfaceChecker {
	static constexpr const char* m_showerSfx = "bath_shower";
	Ref<FblTapArea> m_tapBubble, m_tapBrush, m_tapShower;
	Ref<ParticleSystem> m_bubbleParticle, m_showerParticle;
	std::vector<SfxData> m_bubbleSfx, m_brushSfx;
	std::string m_tweenBubble = "tw_bubble", m_tweenBrush = "tw_brush";
	std::vector<Ref<SceneObject>> m_showerPictures; // seen while it runs
	bool m_showerIsOn = false;

public:
	void Authored(Fields& f) override {
		f("m_tapBubble", m_tapBubble), f("m_bubbleParticle", m_bubbleParticle);
		f("m_tweenBubble", m_tweenBubble), f("m_bubbleSfx", m_bubbleSfx);
		f("m_tapBrush", m_tapBrush), f("m_tweenBrush", m_tweenBrush), f("m_brushSfx", m_brushSfx);
		f("m_tapShower", m_tapShower), f("m_showerParticle", m_showerParticle);
		f("m_showerPictures", m_showerPictures);
	}

	void Saved(Fields& f) override { f.Flag("m_showerIsOn", m_showerIsOn); }
	void OnStartGame() override { PlayShower(); }

	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapBubble)) return PlayBubble();
		if (IsOf(pressed, m_tapBrush)) return PlayBrush();
		m_showerIsOn = !m_showerIsOn;
		PlayShower();
	}

	bool IsValidFallingObj(FblObject& object) override { return IsPet(object); }

private:
	void PlayBubble() {
		if (!m_bubbleParticle || m_bubbleParticle->IsAlive()) return;
		m_bubbleParticle->Play();
		Owner()->Tweener().PlayTween(m_tweenBubble);
		PlaySounds(m_bubbleSfx, true);
	}

	void PlayBrush() {
		if (Owner()->Tweener().IsTweenPlaying(m_tweenBrush)) return;
		Owner()->Tweener().PlayTween(m_tweenBrush);
		PlaySounds(m_brushSfx, true);
	}

	void PlayShower() {
		SetPlaying({m_showerParticle}, m_showerIsOn);
		for (SceneObject* picture : m_showerPictures)
			if (picture) picture->SetActive(m_showerIsOn);
		if (m_showerIsOn) PlaySounds({{m_showerSfx, -1, ""}}, true);
		else StopSound(m_showerSfx, true);
	}
};

COMPONENT(PetWashingMachine)

} // namespace Kestrane::Fablion
