#include "engine/classes.h"
#include "props/travel/ride_in_vehicle.h"

namespace Kestrane::Fablion {

// Drives off as soon as somebody gets in. Its button sends it off empty, too.
class FblJeepCar : public RideInVehicle {
	Ref<FblTapArea> m_tapDrive;
	Ref<FblUnmoveColliderPart> m_frontChair;
	std::string m_tweenMoveOut = "tw_move_out", m_tweenMoveIn = "tw_move_in", m_tweenIdle = "tw_idle";
	std::string m_tweenNormalize = "tw_normalize", m_tweenReset = "tw_reset";
	SfxData m_vehicleSfx, m_tireSfx;

public:
	void Authored(Fields& f) override {
		RideInVehicle::Authored(f);
		f("m_tapDrive", m_tapDrive), f("m_frontChair", m_frontChair);
		f("m_tweenMoveOut", m_tweenMoveOut), f("m_tweenMoveIn", m_tweenMoveIn), f("m_tweenIdle", m_tweenIdle);
		f("m_tweenNormalize", m_tweenNormalize), f("m_tweenReset", m_tweenReset);
		f("m_vehicleSfx", m_vehicleSfx), f("m_tireSfx", m_tireSfx);
	}
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapDrive) && !m_isAnimating) Start(Drive());
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		RideInVehicle::OnSubmitItem(data);
		if (IsSeat(data) && m_attachedCharacter && !m_isAnimating) Start(Drive());
	}

private:
	FblUnmoveColliderPart* Seat() const override { return m_frontChair; }

	Routine Drive() {
		m_isAnimating = true;
		CharacterEnable(false);
		PlaySounds({m_vehicleSfx}, true);
		Owner()->Tweener().PlayTween(m_tweenIdle);
		co_await Play(m_tweenMoveOut);

		PlaySounds({m_tireSfx}, true);
		co_await Play(m_tweenMoveIn);
		Owner()->Tweener().StopTween(m_tweenIdle);
		co_await Play(m_tweenNormalize);
		co_await Play(m_tweenReset);

		m_isAnimating = false;
		CharacterEnable(true);
	}
};

COMPONENT(FblJeepCar)

} // namespace Kestrane::Fablion
