#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/particle_pool.h"

namespace Tollmarrow::FablionWorld {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// Both wheels of a car: taps let the air out, the pump brings it back, and other wheels can be put on.
class CarWheel : public FblComponentActive, public IUserInputTap {
	int m_wheelType = 0;
	Ref<SpriteRenderer> m_frontWheelNormal, m_backWheelNormal, m_frontWheelPop, m_backWheelPop;
	std::vector<Ref<FblTapArea>> m_wheelTapAreas;
	std::string m_wheelsNormalPathSuffix, m_wheelsPopPathSuffix; // below "Sprites/", up to the number
	std::string m_tweenPopTires = "tw_flat", m_tweenResetTiresPos = "tw_reset";
	bool m_isPop = false;

public:
	void Authored(Fields& f) override {
		f("m_wheelType", m_wheelType), f("m_wheelTapAreas", m_wheelTapAreas);
		f("m_frontWheelNormal", m_frontWheelNormal), f("m_backWheelNormal", m_backWheelNormal);
		f("m_frontWheelPop", m_frontWheelPop), f("m_backWheelPop", m_backWheelPop);
		f("m_wheelsNormalPathSuffix", m_wheelsNormalPathSuffix), f("m_wheelsPopPathSuffix", m_wheelsPopPathSuffix);
		f("m_tweenPopTires", m_tweenPopTires), f("m_tweenResetTiresPos", m_tweenResetTiresPos);
	}
	void Saved(Fields& f) override { f("m_wheelType", m_wheelType), f.Flag("m_isPop", m_isPop); }
	void OnLoaded() override {
		ApplyPop();
		ApplyWheel();
	}
	void InitComponent() override { Owner()->Tweener().PlayTween(m_tweenResetTiresPos); }

	void OnTap(Collider2D& pressed) override {
		if (IsOfAny(pressed, m_wheelTapAreas)) PopWheels();
	}
	void PopWheels() {
		if (m_isPop) return;
		m_isPop = true;
		PlaySound("pop", true);
		PlaySound("machine_press", true);
		Owner()->Tweener().PlayTween(m_tweenPopTires);
		ApplyPop();
	}
	bool IsPop() const { return m_isPop; }
	void PumpWheels() {
		if (!m_isPop) return;
		m_isPop = false;
		ApplyPop();
		PuffAtWheels();
	}
	void ChangeWheelType(int type, FblMoveColliderPart& wheel, FblPlaceColliderPart& place) {
		m_wheelType = type;
		GameController()->GetDestructionController().StickAndDestroy(wheel, place, [car = Ref(this)] {
			if (!car) return;
			car->ApplyWheel();
			car->PuffAtWheels();
		});
	}

private:
	void ApplyPop() {
		for (SpriteRenderer* wheel : {m_frontWheelNormal.Get(), m_backWheelNormal.Get()})
			if (wheel) wheel->color.a = m_isPop ? 0 : 1;
		for (SpriteRenderer* wheel : {m_frontWheelPop.Get(), m_backWheelPop.Get()})
			if (wheel) wheel->color.a = m_isPop ? 1 : 0;
	}
	void ApplyWheel() {
		SpritePtr normal =
			LoadSprite(Constants::ResourcesSprite + m_wheelsNormalPathSuffix + std::to_string(m_wheelType));
		SpritePtr flat = LoadSprite(Constants::ResourcesSprite + m_wheelsPopPathSuffix + std::to_string(m_wheelType));
		for (SpriteRenderer* wheel : {m_frontWheelNormal.Get(), m_backWheelNormal.Get()})
			if (wheel) wheel->sprite = normal;
		for (SpriteRenderer* wheel : {m_frontWheelPop.Get(), m_backWheelPop.Get()})
			if (wheel) wheel->sprite = flat;
	}
	void PuffAtWheels() {
		for (SpriteRenderer* wheel : {m_frontWheelPop.Get(), m_backWheelPop.Get()})
			if (wheel) GameController()->m_particlePool->PlayParticle("smokePop", Vector2{}, &wheel->Object(), true);
	}
};

static CarWheel* CarAt(const FblUnmoveColliderPart& place) {
	bool isWheel = place.Object().name.starts_with(Constants::ColliderCarWheel) && place.OwnerObject();
	return isWheel ? place.OwnerObject()->GetFblComponent<CarWheel>() : nullptr;
}

// Let go at a wheel, it pumps all flat tyres of the car up.
class CarWheelPump : public FblComponentActive, public IStickedDoneListener, public IUnmoveColliderDisabler {
	std::string m_tweenPump = "tw_pump", m_tweenReset = "tw_reset";
	std::vector<SfxData> m_pumpSfx;

public:
	void Authored(Fields& f) override {
		f("m_tweenPump", m_tweenPump), f("m_tweenReset", m_tweenReset), f("m_pumpSfx", m_pumpSfx);
	}
	void InitComponent() override { Owner()->Tweener().PlayTween(m_tweenReset); }
	void OnStartGame() override {
		auto* place = Object().Parent() ? Object().Parent()->Get<FblPlaceColliderPart>() : nullptr;
		CarWheel* car = place ? CarAt(*place) : nullptr;
		if (car && car->IsPop()) Pump(*car); // the visit ended as it pumped
	}

	void OnSticked(FblPlaceColliderPart& place) override {
		if (CarWheel* car = CarAt(place)) Pump(*car);
	}

private:
	void Pump(CarWheel& car) {
		HoldStill(*Owner(), *this, true);
		PlaySounds(m_pumpSfx, true);
		Owner()->Tweener().PlayOrGoOn(m_tweenPump, [this, car = Ref(&car)] {
			if (car) car->PumpWheels();
			HoldStill(*Owner(), *this, false);
		});
	}
};

// A loose wheel, which is used up when the car gets its like.
class CarWheelType : public FblComponentActive, public IMoveColliderTrigger {
	int m_wheelType = 0;

public:
	void Authored(Fields& f) override { f("m_wheelType", m_wheelType); }
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		auto* place = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		CarWheel* car = place ? CarAt(*place) : nullptr;
		if (car) car->ChangeWheelType(m_wheelType, *data.collidedPart1, *place);
	}
};

COMPONENT(CarWheel)
COMPONENT(CarWheelPump)
COMPONENT(CarWheelType)

} // namespace Tollmarrow::FablionWorld
