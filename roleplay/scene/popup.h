#pragma once

#include "engine/interface.h"

namespace Kestrane::Fablion {

// Fades in, and out again when it's touched anywhere. Nothing below it is touched until it's gone. Its CanvasGroup is
// authored closed: see data/Prefabs/Interface/ComingSoon.json
class FblPopup : public Component, public PointerHandler {
public:
	void Open() { Animate(1); }
	void Close() { Animate(0); }
	bool Takes(PointerEvent event) const override { return event == PointerEvent::Click; }
	void OnPointer(PointerData&) override { Close(); }

private:
	void Animate(float to);
	Routine Fade(CanvasGroup& group, float to);
	static constexpr float m_popUpFadeTime = 0.3f;
};

} // namespace Kestrane::Fablion
