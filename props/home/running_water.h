#pragma once

#include "props/behaviours/tap_switch.h"

namespace Kestrane::Fablion {

// Taps, showers and fountains: water that is heard for as long as it runs, also by whoever comes back to it.
class FblRunningWater : public FblTapSwitch {
public:
	void OnStartGame() override {
		ShowAtOnce(); // a first visit has given its parts their authored places
		if (m_isOn) Sound();
	}

protected:
	explicit FblRunningWater(const char* sound = "bath_shower") : m_sound(sound) {}

	void Switch() override {
		Sound();
		Flow();
	}
	virtual void Flow() = 0; // begins or ends

private:
	void Sound() {
		if (!m_isOn) return StopSound(m_sound, true, 0.5f);
		SfxData running(m_sound, -1, "");
		running.m_isFadeOnPlay = true, running.m_delay = 0.05f;
		PlaySounds({running}, true);
	}

	const char* m_sound;
};

} // namespace Kestrane::Fablion
