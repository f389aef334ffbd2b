#include "props/behaviours/strokes.h"
#include "tween/glide.h"

namespace Kestrane::Fablion {

void RubbedByStrokes::Authored(Fields& f) { f("m_numberOfCollides", m_numberOfCollides); }

bool RubbedByStrokes::TakeStroke(std::function<void()> whenDone) {
	if (m_collideTimes <= 0 || m_isFading) return false;
	Start(Stroke(std::move(whenDone)));
	return true;
}

Routine RubbedByStrokes::Stroke(std::function<void()> whenDone) {
	m_isFading = true;
	float before = Progress();
	m_collideTimes--;
	co_await Glide(before, Progress(), 0.3f, [this](float progress) { Show(progress); });
	m_isFading = false;
	if (IsRubbed()) whenDone();
}

void RubbedByStrokes::StartAnew() {
	m_collideTimes = m_numberOfCollides;
	Show(0);
}

} // namespace Kestrane::Fablion
