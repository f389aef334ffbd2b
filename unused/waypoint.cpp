/*
 * Moves a point along one line or a chain of them, or glides it to an end over a set time. Lines
 * keep their own progress from 0 to 1. The path advances the current line and steps to its
 * neighbour once that line is left.
 */
#include "unused/waypoint.h"
#include "framework/number_ext.h"

namespace Kestrane {

bool Waypoint::Moving(float dt, bool isBackwards) {
	// At speed 0.5 and dt 0.1, forwards adds 0.05 and backwards takes off 0.1.
	float progress = Progress + m_speed * dt * (isBackwards ? -2 : 1);
	Progress = std::clamp(progress, 0.0f, 1.0f);
	Cur = Min + (Max - Min) * Progress;
	return progress > 0 && progress <= 1;
}

void Waypoint::Reset() {
	Progress = 0;
	Cur = Min;
}

CPathwayable::CPathwayable(const std::vector<Vector2>& points, float speed) {
	assert(points.size() >= 2);
	for (size_t i = 1; i < points.size(); i++) m_wayPoints.emplace_back(points[i - 1], points[i], speed);
}

bool CPathwayable::Moving(float dt, bool isBackwards) {
	Waypoint& line = m_wayPoints[m_curIdx];
	bool isOnLine = line.Moving(dt, isBackwards);
	Cur = line.Cur;
	if (isOnLine) return true;
	if (m_curIdx == (isBackwards ? 0 : m_wayPoints.size() - 1)) return false;
	m_curIdx += isBackwards ? -1 : 1;
	return true;
}

void CPathwayable::Reset() {
	m_curIdx = 0;
	for (Waypoint& line : m_wayPoints) line.Reset();
}

Waypoint& CPathwayable::GetNearestPoint(Vector2 curPos) {
	auto nearest = std::ranges::min_element(m_wayPoints, {}, [=](auto& line) { return Distance(curPos, line.Mid()); });
	m_curIdx = nearest - m_wayPoints.begin();
	return *nearest;
}

void CPathwayable::SetProgress(Vector2 curPos) {
	// Reset must come first: it sets m_curIdx to 0, and GetNearestPoint then picks the line.
	Reset();
	Waypoint& line = GetNearestPoint(curPos);
	line.Progress = MathExtensions::Clamp(Distance(curPos, line.Min) / Distance(line.Max, line.Min), 0.0f, 1.0f);
}

bool CLerp::IsLerping(float dt, Vector2& cur) {
	cur = {};
	if (!m_timer) return false;
	if (m_timer->UpdateTimer(dt) && m_timer->GetPercentage() < 1) {
		cur = m_start + (m_end - m_start) * std::max(m_timer->GetPercentage(), 0.0f);
	} else {
		cur = m_end;
		// The arrival still returns true; with the timer gone, later calls return false until
		// Replay.
		m_timer.reset();
	}
	return true;
}

} // namespace Kestrane
