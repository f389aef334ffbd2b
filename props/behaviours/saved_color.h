#pragma once

#include "engine/draw.h"
#include "framework/color_ext.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Kept as "#RRGGBBAA", or with another mark. A text that is no colour leaves it as it was.
inline void SavedColor(Fields& f, const char* name, Color& color, const char* mark = "#") {
	std::string text = mark + ColorExt::ColorToHex(color);
	f(name, text);
	color = ColorExt::ParseColor(text).value_or(color);
}

// Remembers the colour of its picture.
class KeepsColor : public FblComponentActive {
public:
	void Authored(Fields& f) override { f(m_authoredName, m_picture); }
	void Saved(Fields& f) override {
		if (m_picture) SavedColor(f, m_savedName, m_picture->color, m_mark);
	}
	void SetColor(Color color) {
		if (m_picture) m_picture->color = color;
	}

protected:
	KeepsColor(const char* authoredName, const char* savedName, const char* mark)
		: m_authoredName(authoredName), m_savedName(savedName), m_mark(mark) {}
	Ref<SpriteRenderer> m_picture;

private:
	const char *m_authoredName, *m_savedName, *m_mark;
};

} // namespace Kestrane::Fablion
