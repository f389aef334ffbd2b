#pragma once

#include "engine/fields.h"
#include <algorithm>

namespace Kestrane {

struct TimerData {
	float Max = 0, Cur = 0, Multiplier = 1;

	TimerData() = default;
	explicit TimerData(float max, float multiplier = 1) : Max(max), Multiplier(multiplier) {}
	void List(Fields& f) { f("Max", Max), f("Cur", Cur), f("Multiplier", Multiplier); }
};

// Counts up. Its owner advances it, once a step as a rule, until it answers false.
class Timer {
public:
	explicit Timer(float max) : m_data(max) {}
	explicit Timer(const TimerData& timerData) : m_data(timerData) {}

	// False once the time has passed the maximum, not yet when it has just reached it. It goes on counting.
	bool UpdateTimer(float dT) {
		m_data.Cur += m_data.Multiplier * dT;
		return m_data.Cur <= m_data.Max;
	}
	void Reset() { m_data.Cur = 0; }
	// Gives time back.
	void AddTime(float time) { m_data.Cur = std::max(0.0f, std::min(m_data.Cur - time, m_data.Max)); }
	float GetCurrentTime() const { return m_data.Cur; }
	float GetDeltaTime() const { return m_data.Max - m_data.Cur; }  // what is left; negative when it has run out
	float GetPercentage() const { return m_data.Cur / m_data.Max; } // above 1 when it has run out

private:
	TimerData m_data;
};

} // namespace Kestrane
