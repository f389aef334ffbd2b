#pragma once

#include "engine/interface.h"

// A value between 0 and 1 that a finger moves, from left to right or from the top down. Its own rectangle is the way of
// the handle's middle. Without a touchable image it only shows the value, as a progress bar does.
//
//	{ "name": "Volume", "Image": { "sprite": "Sprites/Interface/scroll-groove" }, "Slider": { "handle": "Knob" },
//	  "children": [ { "name": "Knob", "Image": { "sprite": "Sprites/Interface/scroll-knob" } } ] }
class Slider : public Component, public PointerHandler {
public:
	bool vertical = false;
	Ref<SceneObject> fill, handle;              // each may be missing
	std::vector<std::function<void()>> onMoved; // by the finger

	float Value() const { return m_value; }
	void SetValue(float value);
	bool IsHeld() const { return m_isHeld; }

	bool Takes(PointerEvent event) const override { return event != PointerEvent::Click; }
	void OnPointer(PointerData& data) override;
	void Started() override { SetValue(m_value); }
	void SwitchedOff() override { m_isHeld = false; }
	void Authored(Fields& f) override;

private:
	float m_value = 0;
	bool m_isHeld = false;
};
