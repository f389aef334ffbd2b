#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Gives the frog's bubbles their look.
class FblBubbleFrogBottle : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_bubbleImage", m_bubbleImage); }
	SpritePtr m_bubbleImage;
};

// A tap, and it blows bubbles from the bottle on its back, until the next tap.
class FblBubbleFrog : public FblComponentActive,
					  public IPlaceColliderTrigger,
					  public IOnEnterCharPanel,
					  public IUserInputTap {
	std::vector<Ref<FblTapArea>> m_tapAreas;
	Ref<ParticleSystem> m_particleToEmit;
	SfxData m_tapSfx{"button", ""}, m_particleSfx{"bubble", ""};
	bool m_usingSfxTrans = false; // the bubbles are heard where the frog is
	bool m_isPlaying = false;
	Ref<FblBubbleFrogBottle> m_currentBottle;

public:
	void Authored(Fields& f) override {
		f("m_tapAreas", m_tapAreas), f("m_particleToEmit", m_particleToEmit);
		f("m_tapSfx", m_tapSfx), f("m_particleSfx", m_particleSfx), f("m_usingSfxTrans", m_usingSfxTrans);
	}
	void Saved(Fields& f) override { f.Flag("m_isPlaying", m_isPlaying); }

	void InitComponent() override { TakeBottle(Object().GetBelow<FblBubbleFrogBottle>()); }
	void OnStartGame() override { PlayBubble(m_isPlaying && !Object().GetAbove<CharacterPanelUI>()); }
	void OnEnterCharPanel() override { PlayBubble(false); }

	void OnTap(Collider2D& pressed) override {
		if (!IsOfAny(pressed, m_tapAreas)) return;
		PlaySounds({m_tapSfx});
		PlayBubble(!m_isPlaying);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		TakeBottle(data.mover.GetFblComponent<FblBubbleFrogBottle>());
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (!m_currentBottle || m_currentBottle->Owner() != &data.mover) return; // others are only carried past
		PlayBubble(false);
		m_currentBottle = nullptr;
	}

private:
	void TakeBottle(FblBubbleFrogBottle* bottle) {
		m_currentBottle = bottle;
		if (bottle && m_particleToEmit) m_particleToEmit->sprites = {bottle->m_bubbleImage};
	}

	void PlayBubble(bool isPlaying) {
		if (!m_currentBottle) return;
		m_isPlaying = isPlaying;
		if (isPlaying) PlaySounds({m_particleSfx}, m_usingSfxTrans);
		else StopSound(m_particleSfx.m_sfxName, m_usingSfxTrans);
		SetPlaying({m_particleToEmit}, isPlaying);
	}
};

COMPONENT(FblBubbleFrogBottle)
COMPONENT(FblBubbleFrog)

} // namespace Kestrane::Fablion
