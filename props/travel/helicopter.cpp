#include "engine/classes.h"
#include "props/travel/ride_in_vehicle.h"

namespace Kestrane::Fablion {

// A tap lets it fly a round, with or without a pilot.
class FblHelicopter : public RideInVehicle {
	std::string m_sitDownTween = "tw_sitdown", m_startFlyTween = "tw_startfly";
	std::string m_flyAwayTween = "tw_flyaway", m_flyReturnTween = "tw_flyreturn";
	std::string m_spinnerTween = "tw_spinner", m_spinnerCooldownTween = "tw_spinner_cooldown";
	std::string m_resetTween = "tw_reset";
	SfxData m_heliSfx;

public:
	void Authored(Fields& f) override {
		RideInVehicle::Authored(f);
		f("m_sitDownTween", m_sitDownTween), f("m_startFlyTween", m_startFlyTween);
		f("m_flyAwayTween", m_flyAwayTween), f("m_flyReturnTween", m_flyReturnTween);
		f("m_spinnerTween", m_spinnerTween), f("m_spinnerCooldownTween", m_spinnerCooldownTween);
		f("m_resetTween", m_resetTween), f("m_heliSfx", m_heliSfx);
	}
	void OnStartGame() override {
		Owner()->Tweener().PlayTween(m_resetTween);
		RideInVehicle::OnStartGame();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		RideInVehicle::OnSubmitItem(data);
		Owner()->Tweener().PlayTween(m_sitDownTween);
	}
	void OnTap(Collider2D&) override {
		if (!m_isAnimating) Start(Fly());
	}

private:
	Routine Fly() {
		FblTween& tweener = Owner()->Tweener();
		m_isAnimating = true;
		CharacterEnable(false);
		co_await tweener.Played(m_startFlyTween);

		tweener.PlayTween(m_spinnerTween);
		PlaySounds({m_heliSfx});
		co_await tweener.Played(m_flyAwayTween);
		co_await tweener.Played(m_flyReturnTween);

		tweener.StopTween(m_spinnerTween);
		co_await tweener.Played(m_spinnerCooldownTween);
		m_isAnimating = false;
		CharacterEnable(true);
	}
};

COMPONENT(FblHelicopter)

} // namespace Kestrane::Fablion
