#include "engine/classes.h"
#include "engine/draw.h"
#include "props/constants.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/stickable.h"

namespace Tollmarrow::FablionWorld {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// The lid of a car's tank.
class CarFuel : public FblComponentActive {
	Ref<SpriteRenderer> m_openTankSprite;

public:
	void Authored(Fields& f) override { f("m_openTankSprite", m_openTankSprite); }
	void InitComponent() override { ToggleTanks(false, false); }
	void ToggleTanks(bool isOpen, bool withSound) {
		if (m_openTankSprite) m_openTankSprite->color.a = isOpen ? 1 : 0;
		if (withSound) PlaySound(isOpen ? Constants::DefaultMetalDoorOpenSound : Constants::DefaultMetalDoorCloseSound);
	}
};

// Let go at the tank, it pours and drops back down.
class CarFuelCan : public FblComponentActive, public IStickedDoneListener, public IUnmoveColliderDisabler {
	std::string m_tweenPourFuel = "tw_fuel", m_tweenReset = "tw_reset";
	SfxData m_pourSfx;

public:
	void Authored(Fields& f) override {
		f("m_tweenPourFuel", m_tweenPourFuel), f("m_tweenReset", m_tweenReset), f("m_pourSfx", m_pourSfx);
	}
	void InitComponent() override { Owner()->Tweener().PlayTween(m_tweenReset); }
	void OnStartGame() override {
		SceneObject* parent = Object().Parent();
		if (parent && parent->name.starts_with("FuelColliderPart")) LetFall(*Owner()); // the visit ended as it poured
	}

	void OnSticked(FblPlaceColliderPart& place) override {
		auto* car = place.OwnerObject() ? place.OwnerObject()->GetFblComponent<CarFuel>() : nullptr;
		if (!car) return;
		car->ToggleTanks(true, true);
		HoldStill(*Owner(), *this, true);
		PlaySounds({m_pourSfx}, true);
		Owner()->Tweener().PlayOrGoOn(m_tweenPourFuel, [this, car = Ref(car)] {
			if (car) car->ToggleTanks(false, true);
			LetFall(*Owner());
			HoldStill(*Owner(), *this, false);
		});
	}
};

COMPONENT(CarFuel)
COMPONENT(CarFuelCan)

} // namespace Tollmarrow::FablionWorld
