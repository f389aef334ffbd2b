#pragma once

#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// Whatever a tap switches on and off, and is found as it was left: lamps, fans, taps.
class FblTapSwitch : public FblComponentActive, public IUserInputTap {
public:
	void AfterInitComponent() override { ShowAtOnce(); }
	void Saved(Fields& f) override { f.Flag("m_isOn", m_isOn); }
	void OnLoaded() override { ShowAtOnce(); }
	void OnTap(Collider2D&) override {
		if (IsActive()) SetOn(!m_isOn);
	}
	void SetOn(bool isOn) {
		if (m_isOn == isOn) return;
		m_isOn = isOn;
		Switch();
	}
	bool IsOn() const { return m_isOn; }

protected:
	virtual void Switch() = 0;     // after a tap: it can be seen and heard to go on or off
	virtual void ShowAtOnce() = 0; // as it was left; more than once, too

	bool m_isOn = false;
};

} // namespace Kestrane::Fablion
