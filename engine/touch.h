#pragma once

#include "engine/math.h"
#include <deque>
#include <optional>

enum class TouchPhase { Began, Moved, Ended };

struct Touch {
	TouchPhase phase;
	Vector2 position; // screen pixels from the lower left corner
};

// One finger, one phase a step. A held finger reports Moved on every step, also when it is still. A tap shorter than
// a step takes two. The mouse is the finger on a desktop.
class Touches {
public:
	std::optional<Touch> Current() const { return m_current; }
	void Step();

	// From the window or a play script, whenever it happens.
	void Press(Vector2 position);
	void Move(Vector2 position);
	void Release(Vector2 position);
	void Cancel(); // ends at the last position

private:
	void ForgetLateTaps();

	std::deque<Touch> m_waiting;
	std::optional<Touch> m_current;
	Vector2 m_last;
	bool m_isDown = false;
};
