/*
 * Turns elapsed time into values: an eased progress with delay and repeats, and a point on a
 * curve. Start arms the timers; each Advance then spends its step on the delay or else on the run,
 * whose end leads to GoesOn or Finish. A BazierMovement needs no start: its counter walks from 0
 * to 1, then drops to -1.
 */
#include "tween/interpolation.h"

namespace Kestrane {

void Interpolation::Start() {
	_counter = 0;
	_timer = Timer(_timing.dur);
	_delay.reset();
	if (_timing.dly > 0) _delay = Timer(_timing.dly);
}

bool Interpolation::Update(float dt) {
	State state = Advance(dt);
	if (state == State::Ends) m_onDone.Tell();
	return state != State::Idle;
}

Interpolation::State Interpolation::Advance(float dt) {
	if (_delay) {
		if (!_delay->UpdateTimer(dt)) _delay.reset();
		return State::Runs;
	}
	if (!_timer) return State::Idle;
	if (!_timer->UpdateTimer(dt) && !GoesOn()) return Finish();

	Time.Next(CEasings::GetEasing(Progress(*_timer), _timing.easing));
	Percent.Next(int(Time.Value() * 100));
	return State::Runs;
}

// At the end of a run: whether another one follows.
bool Interpolation::GoesOn() {
	// An endless run goes through Start and waits out its delay again; a counted one only resets
	// the timer. With repeat 2 the counter passes at 1 and 2 and fails at 3: three runs.
	if (_timing.repeat < 0) Start();
	else if (++_counter <= _timing.repeat) _timer->Reset();
	else return false;
	return true;
}

Interpolation::State Interpolation::Finish() {
	_timer.reset();
	Time.Next(1);
	Percent.Next(100);
	return State::Ends;
}

// ---- BazierMovement

BazierMovement::BazierMovement(Vector2 currentPos, Vector2 targetPos, const std::vector<Vector2>& additionalPoints)
	: m_bazierPath{currentPos} {
	m_bazierPath.insert(m_bazierPath.end(), additionalPoints.begin(), additionalPoints.end());
	m_bazierPath.push_back(targetPos);
}

// The callbacks are called from copies, last of all: they may drop this movement.
void BazierMovement::UpdateBazierMovement(float dt) {
	if (m_bazierCtr < 0) return;
	if (m_bazierCtr < 1) {
		m_bazierCtr += std::min(dt / m_curveLength, 1 - m_bazierCtr);
		if (auto onLerp = OnLerp) onLerp(GetPosition(m_bazierPath, m_bazierCtr));
		return;
	}
	m_bazierPath.clear();
	m_bazierCtr = -1;
	if (auto onDone = std::exchange(OnDone, {})) onDone();
}

// Draws the points together, pair by pair, until one is left.
Vector2 BazierMovement::GetPosition(std::vector<Vector2> path, float value) {
	if (path.empty()) return {};
	float t = std::clamp(value, 0.0f, 1.0f);
	// Points at 0, 10 and 20 with t 0.5 become 5 and 15, then 10.
	for (; path.size() > 1; path.pop_back())
		for (size_t i = 0; i + 1 < path.size(); i++) path[i] += (path[i + 1] - path[i]) * t;
	return path[0];
}

} // namespace Kestrane
