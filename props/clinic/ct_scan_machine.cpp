#include "engine/classes.h"
#include "engine/routines.h"
#include "props/constants.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/surface.h"

namespace Kestrane::Fablion {

// The whale: whoever gets onto its couch lies down, and its door shuts. One button scans, the other one stops.
class CTScanMachine : public FblComponentActive,
					  public ISurfaceColliderTrigger,
					  public ISurfaceColliderRemoved,
					  public IObjFallIntoSurfaceChecker,
					  public IUserInputTap {
	Ref<FblTapArea> m_tapScan, m_cancelScan;
	SfxData m_buttonSound{"button", ""}, m_scanSound{"ctscan", ""}; // nothing plays the second
	SfxData m_doorOpenSound{Constants::DefaultFridgeDoorOpenSound, ""},
		m_doorCloseSound{Constants::DefaultFridgeDoorCloseSound, ""};
	std::string m_tweenOpenDoor = "tw_open", m_tweenCloseDoor = "tw_close";
	std::string m_tweenTapScan = "tw_tap_scan", m_tweenTapCancel = "tw_tap_cancel";
	std::string m_tweenStartScan = "tw_start_scan", m_tweenCancelScan = "tw_cancel_scan";
	Ref<FblCharacter> m_attachedCharacter;

public:
	void Authored(Fields& f) override {
		f("m_tapScan", m_tapScan), f("m_cancelScan", m_cancelScan);
		f("m_buttonSound", m_buttonSound), f("m_scanSound", m_scanSound);
		f("m_doorOpenSound", m_doorOpenSound), f("m_doorCloseSound", m_doorCloseSound);
		f("m_tweenOpenDoor", m_tweenOpenDoor), f("m_tweenCloseDoor", m_tweenCloseDoor);
		f("m_tweenTapScan", m_tweenTapScan), f("m_tweenTapCancel", m_tweenTapCancel);
		f("m_tweenStartScan", m_tweenStartScan), f("m_tweenCancelScan", m_tweenCancelScan);
	}

	void OnStartGame() override {
		m_attachedCharacter = Object().GetBelow<FblCharacter>(Search::ActiveOnly);
		if (!m_attachedCharacter) return;
		m_attachedCharacter->CharacterController().SleepHorinzontalPose(true);
		LieDown(1);
		Play(m_tweenCloseDoor);
	}

	bool IsValidFallingObj(FblObject& object) override { return object.GetFblComponent<FblCharacter>(); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		m_attachedCharacter = landed.Owner()->GetFblComponent<FblCharacter>();
		Start(HelpDown());
		PlaySounds({m_doorCloseSound});
		Play(m_tweenCloseDoor);
	}
	void OnObjectRemoved(IGravityable*) override {
		if (m_attachedCharacter) m_attachedCharacter->CharacterController().SleepToStandPose();
		m_attachedCharacter = nullptr;
		PlaySounds({m_doorOpenSound});
		Play(m_tweenOpenDoor);
		CancelScan();
	}

	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapScan)) PressScan();
		if (IsOf(pressed, m_cancelScan)) PressCancel();
	}

private:
	void Play(const std::string& tween) { Owner()->Tweener().PlayTween(tween); }

	void PressScan() {
		PlaySounds({m_buttonSound});
		Play(m_tweenTapScan);
		if (!m_attachedCharacter || Owner()->Tweener().IsTweenPlaying(m_tweenStartScan)) return;
		Owner()->Tweener().StopTween(m_tweenCancelScan);
		Play(m_tweenStartScan);
		PlaySound("machine_press");
		PlaySound("joystick");
	}
	void PressCancel() {
		PlaySounds({m_buttonSound});
		Play(m_tweenTapCancel);
		CancelScan();
	}
	void CancelScan() {
		Owner()->Tweener().StopTween(m_tweenStartScan);
		Play(m_tweenCancelScan);
	}

	// They have landed on their feet.
	Routine HelpDown() {
		constexpr int steps = 12;
		m_attachedCharacter->CharacterController().SleepHorinzontalPose(true);
		for (int i = 1; i <= steps && m_attachedCharacter; i++) {
			LieDown(float(i) / steps);
			co_await NextStep();
		}
	}
	void LieDown(float progress) {
		constexpr float overCouch = 0.55f; // the back rests on it
		FblObject& patient = *m_attachedCharacter->Owner();
		float standing = -patient.Bottom()->NormalizedBottomPos().y;
		if (SceneObject* parts = patient.Parts().Trans()) parts->SetLocalAngle(90 * progress);
		patient.RootTransform().SetLocalPos({0, standing + (overCouch - standing) * progress});
	}
};

COMPONENT(CTScanMachine)

} // namespace Kestrane::Fablion
