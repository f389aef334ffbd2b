#include "engine/classes.h"
#include "engine/draw.h"
#include "props/home/door.h"
#include "props/kitchen/cooker.h"
#include "props/kitchen/knob.h"

namespace Kestrane::Fablion {

// Bakes for a while behind its shut door.
class FblOven : public FblCooker, public IUserInputTap {
	float m_cookDuration = 3;
	Ref<FblTapArea> m_switchButton;
	std::vector<Ref<FblTapArea>> m_otherTapAreaForCook; // bake only when there is something in it
	SfxData m_onCookSfx{"oven_on", ""};

public:
	void Authored(Fields& f) override {
		FblCooker::Authored(f);
		f("m_doorController", m_doorController), f("m_cookDuration", m_cookDuration);
		f("m_switchButton", m_switchButton), f("m_otherTapAreaForCook", m_otherTapAreaForCook);
		f("m_onCookSfx", m_onCookSfx);
	}
	void Saved(Fields& f) override { f.Flag("m_isBaking", m_isBusy); }
	void OnStartGame() override {
		ShowKnob(m_switchButton, false);
		bool wasBaking = std::exchange(m_isBusy, false); // when the child left: by now it would be open again
		if (wasBaking && m_doorController) m_doorController->OpenDoor(0);
	}
	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		if (IsOf(pressed, m_switchButton)) {
			TurnKnob(m_switchButton, true);
			OnStartCook(false);
		} else if (IsOther(pressed)) {
			OnStartCook(true);
		}
	}

protected:
	virtual void OnStartCook(bool checkIfFoodExist) {
		bool isFoodThere = CookerSurface() && CookerSurface()->FblObjectCount() > 0;
		if (isFoodThere || !checkIfFoodExist) Start(Bake());
	}
	bool IsDoorOpen() const {
		return !m_doorController->m_doorDatas.empty() && m_doorController->m_doorDatas[0].m_isOpen;
	}
	bool IsOther(const Collider2D& pressed) const { return IsOfAny(pressed, m_otherTapAreaForCook); }

	Ref<FblDoor> m_doorController;

private:
	Routine Bake() {
		m_isBusy = true;
		if (m_doorController) {
			if (IsDoorOpen()) m_doorController->CloseDoor(0);
			m_doorController->SetBusy(true);
		}
		SetCanCook(true);
		PlaySounds({m_onCookSfx}, true);
		co_await Seconds(m_cookDuration);
		co_await Finished(TurnKnob(m_switchButton, false));
		OnDoneCook();
	}
	void OnDoneCook() {
		SetCanCook(false);
		PlaySound("oven_done");
		StopSound(m_onCookSfx.m_sfxName, true);
		if (m_doorController) {
			m_doorController->OpenDoor(0);
			m_doorController->SetBusy(false);
		}
		m_isBusy = false;
	}
};

// Bakes only while its fire burns. The fire stays as it was left.
class FblOvenPizza : public FblOven {
	static constexpr float m_fireOnFadeDuration = 0.5f;
	Ref<FblTapArea> m_fireSwitch;
	Ref<SpriteRenderer> m_fireSprite;
	SfxData m_fireOnSfx{"fire_on", ""};
	bool m_fireIsOn = false;
	RoutineHandle m_fade;

public:
	void Authored(Fields& f) override {
		FblOven::Authored(f);
		f("m_fireSwitch", m_fireSwitch), f("m_fireSprite", m_fireSprite), f("m_fireOnSfx", m_fireOnSfx);
		f("m_fireIsOn", m_fireIsOn);
	}
	void InitComponent() override {
		FblOven::InitComponent();
		ShowAtOnce();
	}
	void OnStartGame() override {
		FblOven::OnStartGame();
		ShowAtOnce(); // a first visit has set the knob upright
	}
	void Saved(Fields& f) override {
		FblOven::Saved(f);
		f.Flag("m_isFireOn", m_fireIsOn);
	}
	void OnLoaded() override { ShowAtOnce(); }
	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		bool isFireSwitch = IsOf(pressed, m_fireSwitch);
		if (isFireSwitch) ToggleFire();
		bool isShut = m_doorController && !IsDoorOpen();
		if ((isFireSwitch && isShut) || IsOther(pressed)) OnStartCook(false);
	}

protected:
	void OnStartCook(bool checkIfFoodExist) override {
		if (m_fireIsOn) FblOven::OnStartCook(checkIfFoodExist);
	}

private:
	void ToggleFire() {
		m_fireIsOn = !m_fireIsOn;
		if (m_fireIsOn) PlaySounds({m_fireOnSfx});
		TurnKnob(m_fireSwitch, m_fireIsOn);
		if (!m_fireSprite) return;
		Restart(m_fade, Glide(m_fireSprite->color.a, m_fireIsOn, m_fireOnFadeDuration, [this](float alpha) {
			m_fireSprite->color.a = alpha;
		}));
	}
	void ShowAtOnce() {
		ShowKnob(m_fireSwitch, m_fireIsOn);
		if (m_fireSprite) m_fireSprite->color.a = m_fireIsOn ? 1 : 0;
	}
};

COMPONENT(FblOven)
COMPONENT(FblOvenPizza)

} // namespace Kestrane::Fablion
