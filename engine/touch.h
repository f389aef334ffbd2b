#pragma once

#include "engine/math.h"
#include <cstdint>
#include <deque>
#include <optional>

enum class TouchPhase { Began, Moved, Ended };

struct Touch {
	TouchPhase phase;
	Vector2 position;    // screen pixels from the lower left corner
	bool isClick = true; // not when a thumb was resting there, and another finger came
};

// One finger, one phase a step. A held finger reports Moved on every step, also when it is still. A tap shorter than
// a step takes two. The mouse is the finger on a desktop.
//
// Of several fingers the latest counts: the one before may be a thumb that holds the tablet. But as long as a finger
// holds something, others are ignored, unless it has been resting there for a while; and so is a second one that comes
// with the first.
class Touches {
public:
	using Finger = int64_t;

	std::optional<Touch> Current() const { return m_current; }
	void Step();
	void Hold() { m_isHolding = true; } // the current touch has hold of something that can be dragged or pressed

	// From the window or a play script, whenever it happens.
	void Press(Vector2 position, Finger finger = 0);
	void Move(Vector2 position, Finger finger = 0);
	void Release(Vector2 position, Finger finger = 0);
	void Cancel(); // ends at the last position

private:
	bool IsResting() const;
	bool HasJustCome() const;
	void ForgetLateTaps();

	std::deque<Touch> m_waiting;
	std::optional<Touch> m_current;
	Vector2 m_start, m_last;
	Finger m_finger = 0; // the one that counts
	bool m_isDown = false, m_isHolding = false, m_hasLeftStart = false;
	int m_stillSteps = 0;
};
