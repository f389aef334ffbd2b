#pragma once

#include "engine/math.h"
#include "framework/timer.h"
#include <optional>
#include <vector>

namespace Kestrane {

// A point on its way along a straight line. Backwards it is twice as fast.
class Waypoint {
public:
	Waypoint(Vector2 start, Vector2 end, float speed) : Min(start), Max(end), m_speed(speed) {}
	Vector2 Mid() const { return (Min + Max) / 2; }
	bool Moving(float dt, bool isBackwards); // false once it has left the line; the start itself counts as left
	void Reset();

	Vector2 Min, Max;
	float Progress = 0; // from 0 at Min to 1 at Max
	Vector2 Cur;

private:
	float m_speed; // lines a second, however long they are
};

// The same along several lines in a row.
class CPathwayable {
public:
	CPathwayable(const std::vector<Vector2>& points, float speed);
	bool Moving(float dt, bool isBackwards); // false at the end, or at the start when going backwards
	void Reset();
	void SetProgress(Vector2 curPos);          // enters the path beside a point
	Waypoint& GetNearestPoint(Vector2 curPos); // by the lines' middles; the path goes on from there

	Vector2 Cur;

private:
	std::vector<Waypoint> m_wayPoints;
	size_t m_curIdx = 0;
};

// A point that is there after a given time. Routines have Glide instead.
class CLerp {
public:
	CLerp(Vector2 start, Vector2 end, float duration) : m_start(start), m_end(end), m_duration(duration) { Replay(); }
	void Replay() { m_timer.emplace(m_duration); }
	bool IsLerping(float dt, Vector2& cur); // still true when it arrives

private:
	Vector2 m_start, m_end;
	float m_duration;
	std::optional<Timer> m_timer;
};

} // namespace Kestrane
