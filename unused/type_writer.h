#pragma once

#include "framework/string_ext.h"
#include "framework/timer.h"
#include <deque>

namespace Kestrane {

// Shows texts character by character, each text after the one before. For somebody who speaks.
class CTypeWriter {
public:
	explicit CTypeWriter(float duration) : m_timer(duration) {}
	void SetDuration(float duration) { m_timer = Timer(duration); } // of one character
	void AddText(const std::string& text) { m_texts.push_back(text); }
	bool IsTyping() const { return !m_texts.empty() || !m_curChars.empty(); }

	// False, and no text, when nothing is left to type.
	bool Write(float dt, std::string& txt) {
		txt.clear();
		if (!IsTyping()) return false;
		if (m_curChars.empty()) {
			for (std::string& character : StringExt::Characters(m_texts.front()))
				m_curChars.push_back(std::move(character));
			m_texts.pop_front();
		} else if (!m_timer.UpdateTimer(dt)) {
			m_curText += m_curChars.front();
			m_curChars.pop_front();
			m_timer.Reset();
		}
		txt = m_curText;
		return true;
	}
	void Clear() { m_texts.clear(), m_curChars.clear(), m_curText.clear(); }

private:
	std::deque<std::string> m_texts, m_curChars;
	Timer m_timer;
	std::string m_curText;
};

} // namespace Kestrane
