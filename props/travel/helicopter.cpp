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
		f("m_sitDownTween", m_sitDownTween), f("m_startFlyTween", m_startFlyTween);
		f("m_flyAwayTween", m_flyAwayTween), f("m_flyReturnTween", m_flyReturnTween);
		f("m_spinnerTween", m_spinnerTween), f("m_spinnerCooldownTween", m_spinnerCooldownTween);
		f("m_resetTween", m_resetTween), f("m_heliSfx", m_heliSfx);
	}
	void OnStartGame() override {
		Owner()->Tweener().PlayTween(m_resetTween);
		RideInVehicle::OnStartGame();
	}
	void OnSubmitItem(const ColliderTriggerData&) override { Owner()->Tweener().PlayTween(m_sitDownTween); }
	void OnTap(Collider2D&) override {
		if (!m_isAnimating) Start(Fly());
	}

private:
	Routine Fly() {
		m_isAnimating = true;
		CharacterEnable(false);
		co_await Way(m_startFlyTween);
		PlaySounds({m_heliSfx});
		Start(Trip({}, {m_flyAwayTween, m_flyReturnTween}, {m_spinnerCooldownTween}, m_spinnerTween));
	}
	void OnHome() override { CharacterEnable(true); }
};

COMPONENT(FblHelicopter)

} // namespace Kestrane::Fablion
