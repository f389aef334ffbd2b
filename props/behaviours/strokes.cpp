#include "props/behaviours/strokes.h"

namespace Kestrane::Fablion {

void RubbedByStrokes::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_numberOfCollides", m_numberOfCollides);
}

void RubbedByStrokes::UpdateComponent(float dt) {
	if (auto fade = m_fade) fade->Run(dt); // its end drops it
}

bool RubbedByStrokes::TakeStroke(std::function<void()> whenDone) {
	if (m_collideTimes <= 0 || m_fade) return false;
	float before = Progress();
	m_collideTimes--;
	m_fade = std::make_shared<InterpolationFloat>(before, Progress(), 0.3f);
	m_fade->OnLerp([this](float progress) { Show(progress); });
	m_fade->OnDone([this, whenDone] {
		m_fade = nullptr;
		if (IsRubbed()) whenDone();
	});
	return true;
}

void RubbedByStrokes::StartAnew() {
	m_collideTimes = m_numberOfCollides;
	Show(0);
}

} // namespace Kestrane::Fablion
