#include "engine/touch.h"

void Touches::Step() {
	if (!m_waiting.empty()) {
		m_current = m_waiting.front();
		m_waiting.pop_front();
	} else if (m_current && m_current->phase != TouchPhase::Ended) {
		m_current->phase = TouchPhase::Moved;
	} else {
		m_current.reset();
	}
}

void Touches::Press(Vector2 position) {
	Cancel(); // the end of the last touch got lost
	m_isDown = true;
	m_last = position;
	m_waiting.push_back({TouchPhase::Began, position});
}

void Touches::Move(Vector2 position) {
	if (!m_isDown) return; // a mouse that hovers
	m_last = position;
	if (!m_waiting.empty() && m_waiting.back().phase == TouchPhase::Moved) m_waiting.back().position = position;
	else m_waiting.push_back({TouchPhase::Moved, position});
}

void Touches::Release(Vector2 position) {
	if (!m_isDown) return;
	m_isDown = false;
	m_waiting.push_back({TouchPhase::Ended, position});
}

void Touches::Cancel() { Release(m_last); }
