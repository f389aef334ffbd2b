#include "engine/classes.h"
#include "engine/draw.h"
#include "framework/timer.h"
#include "props/home/door.h"
#include "props/kitchen/cooker.h"
#include "props/kitchen/knob.h"

namespace Kestrane::Fablion {

// Bakes for a while behind its shut door.
class FblOven : public FblCooker, public IUpdateableComponent, public IUserInputTap {
	float m_cookDuration = 3;
	Ref<FblTapArea> m_switchButton;
	std::vector<Ref<FblTapArea>> m_otherTapAreaForCook; // bake only when there is something in it
	SfxData m_onCookSfx{"oven_on", ""};
	Knob m_knob;
	std::optional<Timer> m_cookTimer;

public:
	void Authored(Fields& f) override {
		FblCooker::Authored(f);
		f("m_doorController", m_doorController), f("m_cookDuration", m_cookDuration);
		f("m_switchButton", m_switchButton), f("m_otherTapAreaForCook", m_otherTapAreaForCook);
		f("m_onCookSfx", m_onCookSfx);
	}
	void OnStartGame() override { m_knob.ShowAtOnce(m_switchButton, false); } // it may have been left while it baked
	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		if (IsOf(pressed, m_switchButton)) {
			m_knob.Turn(m_switchButton, true);
			OnStartCook();
		} else if (IsOther(pressed) && CookerSurface() && CookerSurface()->Object().ChildCount() > 0) {
			OnStartCook();
		}
	}
	void UpdateComponent(float dt) override {
		m_knob.Update(dt);
		if (!m_cookTimer || m_cookTimer->UpdateTimer(dt)) return;
		m_cookTimer.reset();
		m_knob.Turn(m_switchButton, false, [this] { OnDoneCook(); });
	}

protected:
	void OnStartCook() {
		m_isBusy = true;
		if (m_doorController) {
			if (IsDoorOpen()) m_doorController->CloseDoor(0);
			m_doorController->SetBusy(true);
		}
		SetCanCook(true);
		PlaySounds({m_onCookSfx}, true);
		m_cookTimer.emplace(m_cookDuration);
	}
	bool IsDoorOpen() const {
		return !m_doorController->m_doorDatas.empty() && m_doorController->m_doorDatas[0].m_isOpen;
	}
	bool IsOther(const Collider2D& pressed) const { return IsOfAny(pressed, m_otherTapAreaForCook); }

	Ref<FblDoor> m_doorController;

private:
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
	Knob m_fireKnob;
	std::shared_ptr<InterpolationFloat> m_interFade;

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
	void OnStartGame() override { ShowAtOnce(); } // a first visit has set the knob upright
	void Saved(Fields& f) override { f.Flag("m_isFireOn", m_fireIsOn); }
	void OnLoaded() override { ShowAtOnce(); }
	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		bool isFireSwitch = IsOf(pressed, m_fireSwitch);
		if (isFireSwitch) ToggleFire();
		bool isShut = m_doorController && !IsDoorOpen();
		if (m_fireIsOn && ((isFireSwitch && isShut) || IsOther(pressed))) OnStartCook();
	}
	void UpdateComponent(float dt) override {
		FblOven::UpdateComponent(dt);
		m_fireKnob.Update(dt);
		if (auto fade = m_interFade) fade->Run(dt);
	}

private:
	void ToggleFire() {
		m_fireIsOn = !m_fireIsOn;
		if (m_fireIsOn) PlaySounds({m_fireOnSfx});
		m_fireKnob.Turn(m_fireSwitch, m_fireIsOn);
		if (!m_fireSprite) return;
		m_interFade =
			std::make_shared<InterpolationFloat>(m_fireSprite->color.a, m_fireIsOn ? 1 : 0, m_fireOnFadeDuration);
		m_interFade->OnLerp([this](float alpha) { m_fireSprite->color.a = alpha; });
	}
	void ShowAtOnce() {
		m_fireKnob.ShowAtOnce(m_fireSwitch, m_fireIsOn);
		if (m_fireSprite) m_fireSprite->color.a = m_fireIsOn ? 1 : 0;
	}
};

COMPONENT(FblOven)
COMPONENT(FblOvenPizza)

} // namespace Kestrane::Fablion
