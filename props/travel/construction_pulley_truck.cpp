#include "engine/classes.h"
#include "props/crafts/sprayable.h"
#include "props/travel/construction_vehicle.h"

namespace Kestrane::Fablion {

// A crane: its buttons lift the load and set it down, and a part of the new house stands.
class FblConstructionPulleyTruck : public ConstructionVehicle, public IUserInputTap {
	Ref<FblTapArea> m_upButton, m_downButton;
	Ref<SpriteRenderer> m_upButtonIndicator, m_downButtonIndicator; // their lights
	Ref<SceneObject> m_pulleyCargo;
	std::vector<Ref<FblSprayable>> m_sprayAble; // what it puts up
	SfxData m_buttonSfx{"button", ""}, m_truckSfx{"truck", ""};

	enum class Waits { No, ForUp, ForDown } m_waits = Waits::No;

public:
	void Authored(Fields& f) override {
		f("m_upButton", m_upButton), f("m_downButton", m_downButton), f("m_upButtonIndicator", m_upButtonIndicator);
		f("m_downButtonIndicator", m_downButtonIndicator), f("m_pulleyCargo", m_pulleyCargo);
		f("m_sprayAble", m_sprayAble), f("m_buttonSfx", m_buttonSfx), f("m_truckSfx", m_truckSfx);
	}
	void OnTap(Collider2D& pressed) override {
		if (m_waits == Waits::ForUp && IsOf(pressed, m_upButton)) m_waits = Waits::No;
		if (m_waits == Waits::ForDown && IsOf(pressed, m_downButton)) m_waits = Waits::No;
	}

private:
	std::string WayHome() const override { return "tw_resetAll"; }

	Routine Work() override {
		StartEngine(m_truckSfx);
		co_await Finished(Start(VehicleIn()));
		StopWheels();
		FacingLeft = true;

		co_await Pressed(Waits::ForUp, "tw_enable_upbutton", m_upButtonIndicator);
		PlaySound("machine_move");
		co_await Way("tw_tapup");
		co_await Pressed(Waits::ForDown, "tw_enable_downbutton", m_downButtonIndicator);
		PlaySounds({SfxData("machine_move", false, 0.3f, "")});
		PutUp();
		co_await Way("tw_tapdown");

		PlaySounds({m_truckSfx}, true);
		co_await Drive("tw_out");
		co_await Finished(Start(VehicleOut()));
		if (m_pulleyCargo) m_pulleyCargo->SetActive(true);
	}

	// The button blinks until it's pressed.
	Wait Pressed(Waits button, const std::string& blinking, Ref<SpriteRenderer> light) {
		m_waits = button;
		Owner()->Tweener().PlayTween(blinking);
		return Until([this, blinking, light] {
			if (m_waits != Waits::No) return false;
			Owner()->Tweener().StopTween(blinking);
			if (light) light->color.a = 0;
			PlaySounds({m_buttonSfx});
			return true;
		});
	}

	void PutUp() {
		for (auto& part : m_sprayAble)
			if (part) part->ResetColor(), part->SetActive(true, true);
		if (m_pulleyCargo) m_pulleyCargo->SetActive(false);
	}
};

COMPONENT(FblConstructionPulleyTruck)

} // namespace Kestrane::Fablion
