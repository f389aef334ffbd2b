#include "engine/classes.h"
#include "props/kitchen/drink_machine.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// A tap with a button, which fills what stands under it. Its tweens let the water be seen, or the stream of a barrel.
class FblDrinkTapRefill : public FblComponentActive,
						  public IUserInputTap,
						  public ISurfaceColliderTrigger,
						  public ISurfaceColliderRemoved {
	Ref<FblTapArea> m_tapButton;
	Color32 m_color;
	SpritePtr m_drinkTexture;
	std::string m_drinkID;
	SfxData m_tapSound{"button", ""}, m_pourSound{"pour", ""};
	Ref<FblDrinkBaseRefillable> m_refillable; // what stands there
	bool m_canTap = false;

public:
	void Authored(Fields& f) override {
		f("m_tapButton", m_tapButton), f("m_color", m_color), f("m_drinkTexture", m_drinkTexture);
		f("m_drinkID", m_drinkID), f("m_tapSound", m_tapSound), f("m_pourSound", m_pourSound);
	}
	void OnStartGame() override { Take(Object().GetBelow<FblDrinkBaseRefillable>()); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		Take(landed.Owner()->GetFblComponent<FblDrinkBaseRefillable>());
	}
	void OnObjectRemoved(IGravityable* removed) override {
		if (!m_refillable || !removed || removed->Owner() != m_refillable->Owner()) return;
		m_refillable->OnGlassFull = nullptr;
		m_refillable = nullptr;
	}
	void OnTap(Collider2D& pressed) override {
		if (!IsOf(pressed, m_tapButton) || !m_refillable || !m_canTap || m_refillable->IsFull()) return;
		m_canTap = false;
		PlaySounds({m_tapSound});
		PlaySounds({m_pourSound}, true);
		Flow(true);
		m_refillable->SetDragActive(false);
		m_refillable->SetRefilling(true, m_color, m_drinkTexture, m_drinkID);
		m_refillable->OnGlassFull = [tap = Ref(this), glass = m_refillable] {
			if (glass) glass->SetDragActive(true);
			if (tap) tap->Finish();
		};
	}

private:
	void Take(FblDrinkBaseRefillable* refillable) {
		m_refillable = refillable;
		m_canTap = refillable != nullptr;
	}
	void Finish() {
		StopSound(m_pourSound.m_sfxName, true);
		Flow(false);
	}
	void Flow(bool isOn) {
		Owner()->Tweener().PlayExistingTween({isOn ? "tw_fill" : "tw_reset"});
		if (auto* barrel = Owner()->GetFblComponent<FblDrinkRefillMachine>()) barrel->SetPouring(isOn);
	}
};

COMPONENT(FblDrinkTapRefill)

} // namespace Kestrane::Fablion
