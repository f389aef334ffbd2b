#include "engine/classes.h"
#include "engine/draw.h"
#include "framework/timer.h"
#include "props/home/door.h"
#include "props/salon/pets.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// Dries the pet in its drum: the door shuts, the drum blows for as long as "tw_rotate" lasts, and the door opens again.
class PetDryerMachine : public FblComponentActive,
						public IUpdateableComponent,
						public IUserInputTap,
						public IObjFallIntoSurfaceChecker,
						public ISurfaceColliderTrigger,
						public ISurfaceColliderRemoved,
						public IUnmoveColliderDisabler {
	std::vector<Ref<FblTapArea>> m_startMachineTap;
	Ref<FblDoor> m_door; // the first of its doors is the drum's
	Ref<Text> m_text;
	Ref<FblObject> m_landingObject;
	std::optional<Timer> m_timer;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_startMachineTap", m_startMachineTap), f("m_door", m_door), f("m_text", m_text);
	}

	void OnStartGame() override {
		Owner()->Parenting().Loop([this](FblObject& held) {
			if (!m_landingObject && IsPet(held)) m_landingObject = &held;
		});
	}

	void OnTap(Collider2D& pressed) override {
		if (IsOfAny(pressed, m_startMachineTap) && IsOpen()) MachineOn();
	}

	void UpdateComponent(float dt) override {
		if (!m_timer) return;
		bool isCounting = m_timer->UpdateTimer(dt);
		ShowSeconds(isCounting ? int(m_timer->GetDeltaTime()) : 3);
		if (!isCounting) m_timer.reset();
	}

	bool IsValidFallingObj(FblObject& object) override { return !m_isBusy && IsPet(object); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override { m_landingObject = landed.Owner(); }
	void OnObjectRemoved(IGravityable*) override { m_landingObject = nullptr; }

private:
	bool IsOpen() const { return m_door && !m_door->m_doorDatas.empty() && m_door->m_doorDatas[0].m_isOpen; }

	void MachineOn() {
		m_isBusy = true;
		m_door->SetBusy(true);
		ToggleObjectCollider(false);
		m_door->CloseDoor(0);
		m_timer.emplace(3.5f);
		SfxData ticking("cd", 34, "");
		ticking.m_delay = 0.2f;
		PlaySounds({ticking}, true);
		Owner()->Tweener().PlayOrGoOn("tw_rotate", [this] { MachineOff(); });
	}

	void MachineOff() {
		m_door->SetBusy(false);
		m_door->OpenDoor(0);
		StopSound("cd", true);
		PlaySound("cddone", true);
		m_isBusy = false;
		ToggleObjectCollider(true);
	}

	// Nobody puts a hat on a pet that is being dried.
	void ToggleObjectCollider(bool isOn) {
		if (m_landingObject) BlockPlaces(*m_landingObject, *this, !isOn);
	}
	void ShowSeconds(int seconds) {
		if (m_text) m_text->text = "0:0" + std::to_string(seconds);
	}
};

COMPONENT(PetDryerMachine)

} // namespace Kestrane::Fablion
