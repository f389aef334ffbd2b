#include "engine/touch.h"
#include "engine/draw.h"
#include <algorithm>

// A mouse can leave the window with a toy, which would be lost out there.
static Vector2 OnScreen(Vector2 position) {
	Vector2 screen = ScreenSize();
	return {std::clamp(position.x, 0.0f, screen.x), std::clamp(position.y, 0.0f, screen.y)};
}

void Touches::Step() {
	m_stillSteps++;
	if (!m_waiting.empty()) {
		m_current = m_waiting.front();
		m_waiting.pop_front();
		if (m_current->phase != TouchPhase::Moved) m_isHolding = false;
	} else if (m_current && m_current->phase != TouchPhase::Ended) {
		m_current->phase = TouchPhase::Moved;
	} else {
		m_current.reset();
	}
}

// After so long where it began, but for a tremble, it's a thumb that holds the tablet. What was moved and is quite
// still since is a touch whose end got lost.
bool Touches::IsResting() const {
	constexpr int tooLong = 5 * 60; // steps
	return m_stillSteps >= tooLong;
}

// Two that come together are a pinch, and no tap of the first: so long as it could still be one.
bool Touches::HasJustCome() const {
	constexpr int together = 14; // steps
	return !m_hasLeftStart && m_stillSteps < together;
}

void Touches::Press(Vector2 position, Finger finger) {
	bool isBusy = m_isDown && (HasJustCome() || (m_isHolding && !IsResting()));
	if (isBusy && finger != m_finger) return;
	position = OnScreen(position);
	Cancel(); // another finger's touch, or one whose end got lost
	ForgetLateTaps();
	m_isDown = true;
	m_finger = finger;
	m_last = m_start = position;
	m_hasLeftStart = false;
	m_stillSteps = 0;
	m_waiting.push_back({TouchPhase::Began, position});
}

// Whole taps, from press to release: when fingers drum faster than the game steps, the latest is answered soon.
void Touches::ForgetLateTaps() {
	constexpr size_t most = 12; // a fifth of a second
	if (m_waiting.size() < most) return;
	m_waiting.erase(std::ranges::find(m_waiting, TouchPhase::Began, &Touch::phase), m_waiting.end());
}

void Touches::Move(Vector2 position, Finger finger) {
	if (!m_isDown || finger != m_finger) return; // a mouse that hovers, a finger that doesn't count
	position = OnScreen(position);
	m_last = position;
	float tremble = 0.02f * ScreenSize().y;
	m_hasLeftStart |= Distance(position, m_start) > tremble;
	if (m_hasLeftStart) m_stillSteps = 0;
	if (!m_waiting.empty() && m_waiting.back().phase == TouchPhase::Moved) m_waiting.back().position = position;
	else m_waiting.push_back({TouchPhase::Moved, position});
}

void Touches::Release(Vector2 position, Finger finger) {
	if (!m_isDown || finger != m_finger) return;
	m_isDown = false;
	m_waiting.push_back({TouchPhase::Ended, OnScreen(position)});
}

void Touches::Cancel() {
	if (!m_isDown) return;
	Release(m_last, m_finger);
	m_waiting.back().isClick = !IsResting();
}
