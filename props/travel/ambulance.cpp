#include "engine/classes.h"
#include "props/home/door.h"
#include "props/travel/ride_in_vehicle.h"

namespace Kestrane::Fablion {

// Its button sends it off with blue light and siren, once somebody sits at the wheel.
class FblAmbulance : public RideInVehicle {
	Ref<FblDoor> m_door;
	Ref<FblTapArea> m_tapDrive;
	Ref<FblUnmoveColliderPart> m_frontChair;
	std::string m_tweenMoveOut = "tw_move_out", m_tweenMoveIn = "tw_move_in", m_tweenIdle = "tw_idle";
	std::string m_tweenNormalize = "tw_normalize", m_tweenReset = "tw_reset";
	SfxData m_vehicleSfx, m_ambulanceSfx;

public:
	void Authored(Fields& f) override {
		RideInVehicle::Authored(f);
		f("m_door", m_door), f("m_tapDrive", m_tapDrive), f("m_frontChair", m_frontChair);
		f("m_tweenMoveOut", m_tweenMoveOut), f("m_tweenMoveIn", m_tweenMoveIn), f("m_tweenIdle", m_tweenIdle);
		f("m_tweenNormalize", m_tweenNormalize), f("m_tweenReset", m_tweenReset);
		f("m_vehicleSfx", m_vehicleSfx), f("m_ambulanceSfx", m_ambulanceSfx);
	}
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapDrive) && m_attachedCharacter && m_door && !m_isAnimating) Start(Drive());
	}

private:
	FblUnmoveColliderPart* Seat() const override { return m_frontChair; }

	Routine Drive() {
		m_isAnimating = true;
		CharacterEnable(false);
		m_door->CloseDoor(0);
		m_door->SetBusy(true);
		PlaySounds({m_vehicleSfx, m_ambulanceSfx}, true);
		Owner()->Tweener().PlayTween(m_tweenIdle);
		co_await Play(m_tweenMoveOut);

		PlaySounds({SfxData(m_vehicleSfx.m_sfxName, false, 3, "")}, true);
		co_await Play(m_tweenMoveIn);
		Owner()->Tweener().StopTween(m_tweenIdle);
		co_await Play(m_tweenNormalize);
		co_await Play(m_tweenReset);

		m_isAnimating = false;
		m_door->SetBusy(false);
		CharacterEnable(true);
	}
};

COMPONENT(FblAmbulance)

} // namespace Kestrane::Fablion
