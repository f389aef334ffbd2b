#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// The chin of somebody who can be shaved. Foam doesn't last until the next visit; a shaved beard stays off.
class ShavingBeard : public FblComponentActive {
	Ref<SpriteRenderer> m_shavingCreamSprite;
	Ref<FblCharacterView> m_characterView;
	bool m_isCreamShow = false;

public:
	void Authored(Fields& f) override {
		f("m_shavingCreamSprite", m_shavingCreamSprite), f("m_characterView", m_characterView);
	}

	void ShowCream() {
		if (!m_shavingCreamSprite || std::exchange(m_isCreamShow, true)) return;
		m_shavingCreamSprite->color.a = 1;
		PlayAtChin("SmokePop");
	}

	void Shave() {
		if (!std::exchange(m_isCreamShow, false)) return;
		m_shavingCreamSprite->color.a = 0;
		auto* beard = m_characterView ? m_characterView->FindCharacterComponentBySaveID("beard") : nullptr;
		if (beard) beard->RemoveComponent();
		PlayAtChin("SmokePop");
		PlayAtChin("CleanSparkle");
		PlaySound("cling");
	}

private:
	void PlayAtChin(const char* effect) {
		GameController()->m_particlePool->PlayParticle(effect, Vector2(), &m_shavingCreamSprite->Object(), true);
	}
};

// What does something to a chin that it's drawn over.
class ShavingTool : public FblComponentActive, public IMoveColliderTrigger {
public:
	void OnDragged(const ColliderTriggerData& contact) override {
		auto* chin = contact.placeOwner.GetFblComponent<ShavingBeard>();
		if (chin && contact.place == "ShavingCreamPart") Use(*chin);
	}

private:
	virtual void Use(ShavingBeard& chin) = 0;
};

class ShavingBrush : public ShavingTool {
	void Use(ShavingBeard& chin) override { chin.ShowCream(); }
};
class ShavingKnife : public ShavingTool {
	void Use(ShavingBeard& chin) override { chin.Shave(); }
};

COMPONENT(ShavingBeard)
COMPONENT(ShavingBrush)
COMPONENT(ShavingKnife)

} // namespace Kestrane::Fablion
