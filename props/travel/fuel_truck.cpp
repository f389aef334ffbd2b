#include "engine/classes.h"
#include "props/travel/airplane.h"
#include "props/travel/simple_task.h"

namespace Kestrane::Fablion {

// Drives up to the airliner, waits until its button is pressed, fills the tank and drives home.
class FblAirplaneFuelTruck : public FblSimpleTask, public IUserInputTap {
	Ref<FblAirplane> m_airplaneController;
	Ref<FblTapArea> m_fuelButton;
	SfxData m_truckSound{"truck", ""}, m_buttonSfx{"button", ""};
	SfxData m_fuelHoseShow{"stick_light", ""}, m_fuelHoseHide{"stick_light", ""};
	bool m_canTap = false;

public:
	void Authored(Fields& f) override {
		FblSimpleTask::Authored(f);
		f("m_airplaneController", m_airplaneController), f("m_fuelButton", m_fuelButton);
		f("m_truckSound", m_truckSound), f("m_buttonSfx", m_buttonSfx);
		f("m_fuelHoseShow", m_fuelHoseShow), f("m_fuelHoseHide", m_fuelHoseHide);
	}

	void OnStartTask() override {
		IsBusy = true;
		Drive("tw_start", m_truckSound, [this] {
			if (m_airplaneController) m_airplaneController->OpenFuelLatch(true);
			m_canTap = true;
			Owner()->Tweener().PlayTween("tw_lighton");
		});
	}

	void OnTap(Collider2D& pressed) override {
		if (!m_canTap || !IsOf(pressed, m_fuelButton)) return;
		PlaySounds({m_buttonSfx});
		OnFillFuel();
	}

private:
	void OnFillFuel() {
		m_canTap = false;
		Owner()->Tweener().StopTween("tw_lighton");
		Owner()->Tweener().PlayTween("tw_lightoff");
		PlaySounds({m_fuelHoseShow});
		PlaySounds({SfxData("conveyor", -1, "")}, true);
		Owner()->Tweener().PlayOrGoOn("tw_fillFuel", [this] { OnTankFull(); });
	}

	void OnTankFull() {
		StopSound("conveyor", true);
		PlaySounds({m_fuelHoseHide});
		OnDoneTask();
		if (m_airplaneController) m_airplaneController->OpenFuelLatch(false);
		Drive("tw_hide", m_truckSound, [this] {
			IsBusy = false;
			if (TaskController) TaskController->OnTaskDoneCheck(*this);
		});
	}
};

COMPONENT(FblAirplaneFuelTruck)

} // namespace Kestrane::Fablion
