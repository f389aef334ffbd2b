/*
 * Runs the steps of a tween. A TweenLerpData waits out its delay and then eases its values from
 * start to end; TweenLerper feeds time to the current node, copies its values to the target and
 * chooses the next node or pass.
 */
#include "tween/tween_data.h"

namespace Kestrane {

void TweenData::List(Fields& f) {
	f("m_tweenType", m_tweenType), f("m_easeType", m_easeType);
	ListTimes(f, m_timeData);
}

void Tween::ListTimes(Fields& f, TimeData& times) {
	f("m_timeData", times);
	auto fixed = [&](const char* name, RangeData& range) {
		float seconds = range.m_min;
		f(name, seconds);
		// Assigned only if the field brought another number, as that replaces the whole range: one
		// of 0.2 to 0.5 from "m_timeData" survives when 0.2 comes back.
		if (seconds != range.m_min) range = seconds;
	};
	fixed("m_duration", times.m_duration);
	fixed("m_delay", times.m_delay);
}

float Tween::Progress(const Timer& timer) { return timer.GetCurrentTime() > 0 ? timer.GetPercentage() : 0; }

// ---- TweenLerpData

TweenLerpData::TweenLerpData(Floats start, Floats end, TweenData tweenData)
	: m_start(std::move(start)), m_end(std::move(end)), m_tweenData(tweenData) {
	Replay();
}

void TweenLerpData::Replay() {
	m_values = m_start;
	// Drawn anew for every pass, like the duration below, so ranges make the passes differ.
	m_delayTimer = Timer(m_tweenData.m_timeData.m_delay.GetRand());
	m_lerpTimer.reset();
}

void TweenLerpData::Done() {
	m_delayTimer.reset();
	m_lerpTimer.reset();
	m_values = m_end;
}

bool TweenLerpData::Lerping(float dt) {
	if (m_delayTimer) {
		if (m_delayTimer->UpdateTimer(dt)) return true;
		// The step that ends the delay moves nothing, so even a node without delay spends one step
		// here.
		m_lerpTimer = Timer(m_tweenData.m_timeData.m_duration.GetRand());
		m_delayTimer.reset();
		return true;
	}
	if (!m_lerpTimer) return false;
	if (!m_lerpTimer->UpdateTimer(dt)) {
		m_lerpTimer.reset();
		return false;
	}
	Lerp(Progress(*m_lerpTimer));
	return true;
}

void TweenLerpData::Lerp(float p) {
	float eased = std::clamp(CEasings::GetEasing(p, m_tweenData.m_easeType), 0.0f, 1.0f);
	for (size_t i = 0; i < m_values.size(); i++) m_values[i] = m_start[i] + eased * (m_end[i] - m_start[i]);
}

// ---- TweenLerper

TweenLerper::TweenLerper(ITweenTargetData& target, std::vector<TweenLerpData> nodes, LoopData loopData)
	: m_target(target), m_nodes(std::move(nodes)), m_loopData(loopData) {
	Replay();
}

void TweenLerper::Replay() {
	m_curLoop = m_loopData.m_loopCount;
	m_delta = 1;
	m_target.CurIdx = 0;
	for (auto& node : m_nodes) node.Replay();
}

bool TweenLerper::Lerping(float dt) {
	TweenLerpData& node = m_nodes[m_target.CurIdx];
	if (node.Lerping(dt)) {
		m_target.TargetData = node.Values();
		return true;
	}
	// The node stops short of its end values; this writes them before the index moves on.
	SetDone();
	return ShouldLoop();
}

void TweenLerper::SetDone() {
	m_nodes[m_target.CurIdx].Done();
	m_target.TargetData = m_nodes[m_target.CurIdx].Values();
}

void TweenLerper::FastForward() {
	m_target.CurIdx = int(m_nodes.size()) - 1;
	SetDone();
}

bool TweenLerper::ShouldLoop() {
	int last = m_target.CurIdx, next = last + m_delta;
	if (next >= 0 && next < int(m_nodes.size())) {
		m_target.CurIdx = next;
		return true;
	}
	if (m_curLoop == 0) return false;

	if (m_loopData.m_loopType == Loop::Yoyo) {
		// Three nodes with one further pass run 0, 1, 2, then 2, 1, 0 with start and end swapped.
		m_delta = -m_delta; // back the way it came, from the node that has just ended
		for (auto& node : m_nodes) node.Swap();
	} else {
		m_target.CurIdx = 0;
	}
	if (m_curLoop > 0) m_curLoop--;
	for (auto& node : m_nodes) node.Replay();
	return true;
}

} // namespace Kestrane
