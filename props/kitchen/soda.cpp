#include "engine/classes.h"
#include "engine/particles.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/destruction.h"

// Soda and a mint in one glass: it spurts.
namespace Tollmarrow::FablionWorld {
using namespace Kestrane;
using namespace Kestrane::Fablion;

class MintCandy : public FblComponentActive {};

// While they pour, nobody takes them away or puts anything in.
class SodaGlass : public FblComponentActive,
				  public IPlaceColliderTrigger,
				  public IObjStickIntoPlaceColChecker,
				  public IUnmoveColliderDisabler {
	std::string m_tweenFillSoda = "tw_fill_soda", m_tweenResetSoda = "tw_reset_soda";
	std::string m_tweenShowMint = "tw_show_mint", m_tweenResetMint = "tw_reset_mint", m_tweenBurst = "tw_burst";
	Ref<ParticleSystem> m_particleBurst;
	SfxData m_pourSfx, m_burstSfx;
	bool m_isFilled = false, m_mintAvailable = false, m_isBursting = false;
	Color32 m_sodaColor;

public:
	void Authored(Fields& f) override {
		f("m_tweenFillSoda", m_tweenFillSoda), f("m_tweenResetSoda", m_tweenResetSoda);
		f("m_tweenShowMint", m_tweenShowMint), f("m_tweenResetMint", m_tweenResetMint);
		f("m_tweenBurst", m_tweenBurst), f("m_particleBurst", m_particleBurst);
		f("m_pourSfx", m_pourSfx), f("m_burstSfx", m_burstSfx), f("m_isFilled", m_isFilled);
	}
	void InitComponent() override {
		if (Drink()) m_sodaColor = Drink()->TextureColor();
	}
	void Saved(Fields& f) override {
		m_isFilled = IsFilled();
		f.Flag("m_isFilled", m_isFilled), f.Flag("m_mintAvailable", m_mintAvailable);
		f.Flag("m_isBursting", m_isBursting);
	}
	void OnLoaded() override {
		if (m_isBursting) m_isFilled = m_mintAvailable = m_isBursting = false;
	}
	void OnStartGame() override {
		if (!m_isFilled) Owner()->Tweener().ShowEnd(m_tweenResetSoda); // or it's as full as it was left
		Owner()->Tweener().ShowEnd(m_mintAvailable ? m_tweenShowMint : m_tweenResetMint);
		CheckBurst();
	}

	bool IsValidStickingObj(FblObject& object) override;
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* place = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (m_isBursting || !place || !data.mover.GetFblComponent<MintCandy>()) return;
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *place, [glass = Ref(this)] {
			if (glass) glass->TakeMint();
		});
	}
	void Fill() {
		HoldStill(*Owner(), *this, true);
		m_isFilled = true;
		if (Drink()) Drink()->SetTextureColor(m_sodaColor);
		PlaySounds({m_pourSfx}, true);
		Owner()->Tweener().PlayOrGoOn(m_tweenFillSoda, [this] {
			HoldStill(*Owner(), *this, false);
			CheckBurst();
		});
	}

private:
	FblDrinkable* Drink() const { return Owner()->GetFblComponent<FblDrinkable>(); }
	bool IsFilled() const { return Drink() ? !Drink()->IsEmpty() : m_isFilled; } // it may be drunk, or juice
	void TakeMint() {
		if (m_mintAvailable || m_isBursting) return;
		m_mintAvailable = true;
		Owner()->Tweener().PlayOrGoOn(m_tweenShowMint, [this] { CheckBurst(); });
	}
	void CheckBurst() {
		if (!IsFilled() || !m_mintAvailable || m_isBursting) return;
		m_isBursting = true;
		if (m_particleBurst) m_particleBurst->Play();
		PlaySounds({m_burstSfx}, true);
		Owner()->Tweener().PlayOrGoOn(m_tweenBurst, [this] { m_isFilled = m_mintAvailable = m_isBursting = false; });
	}
};

class SodaBottle : public FblComponentActive, public IStickedDoneListener, public IUnmoveColliderDisabler {
	std::string m_tweenPour = "tw_pour", m_tweenReset = "tw_reset";
	SfxData m_pourSfx;

public:
	void Authored(Fields& f) override {
		f("m_tweenPour", m_tweenPour), f("m_tweenReset", m_tweenReset), f("m_pourSfx", m_pourSfx);
	}
	void InitComponent() override { Owner()->Tweener().ShowEnd(m_tweenReset); }
	void OnStartGame() override {
		SceneObject* parent = Object().Parent();
		if (parent && parent->name.starts_with("SodaGlassPlaceColliderPart")) LetFall(*Owner());
	}
	void OnSticked(FblPlaceColliderPart& place) override {
		auto* glass = place.OwnerObject() ? place.OwnerObject()->GetFblComponent<SodaGlass>() : nullptr;
		if (!glass) return;
		HoldStill(*Owner(), *this, true);
		PlaySounds({m_pourSfx}, true);
		glass->Fill();
		Owner()->Tweener().PlayOrGoOn(m_tweenPour, [this] {
			LetFall(*Owner());
			HoldStill(*Owner(), *this, false);
		});
	}
};

// One bottle fills it.
bool SodaGlass::IsValidStickingObj(FblObject& object) {
	return !m_isBursting && !(object.GetFblComponent<SodaBottle>() && IsFilled());
}

COMPONENT(MintCandy)
COMPONENT(SodaGlass)
COMPONENT(SodaBottle)

} // namespace Tollmarrow::FablionWorld
