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
	Vector2 m_startPos; // (0, 0): where it is authored
	bool m_canTap = false;

public:
	void Authored(Fields& f) override {
		f("m_airplaneController", m_airplaneController), f("m_fuelButton", m_fuelButton);
		f("m_truckSound", m_truckSound), f("m_buttonSfx", m_buttonSfx);
		f("m_fuelHoseShow", m_fuelHoseShow), f("m_fuelHoseHide", m_fuelHoseHide), f("m_startPos", m_startPos);
	}
	void InitComponent() override {
		if (m_startPos != Vector2()) Owner()->RootTransform().SetLocalPos(m_startPos);
	}

	void OnStartTask() override { Start(Work()); }
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_fuelButton)) m_canTap = false;
	}

private:
	Routine Work() {
		FblTween& tweener = Owner()->Tweener();
		IsBusy = true;
		co_await Finished(DriveTo("tw_start", m_truckSound));
		if (m_airplaneController) m_airplaneController->OpenFuelLatch(true);
		tweener.PlayTween("tw_lighton");
		m_canTap = true;
		while (m_canTap) co_await NextStep();

		tweener.StopTween("tw_lighton");
		tweener.PlayTween("tw_lightoff");
		PlaySounds({m_buttonSfx, m_fuelHoseShow});
		PlaySounds({SfxData("conveyor", -1, "")}, true);
		co_await Way("tw_fillFuel");
		StopSound("conveyor", true);
		PlaySounds({m_fuelHoseHide});
		OnDoneTask();
		if (m_airplaneController) m_airplaneController->OpenFuelLatch(false);
		co_await Finished(DriveTo("tw_hide", m_truckSound));

		IsBusy = false;
		if (TaskController) TaskController->OnTaskDoneCheck(*this);
	}
};

COMPONENT(FblAirplaneFuelTruck)

} // namespace Kestrane::Fablion
