#pragma once

#include "engine/fields.h"
#include "framework/color_ext.h"

namespace Kestrane::Fablion {

// Kept as "#RRGGBBAA", or with another mark. A text that is no colour leaves it as it was.
inline void SavedColor(Fields& f, const char* name, Color& color, const char* mark = "#") {
	std::string text = mark + ColorExt::ColorToHex(color);
	f(name, text);
	color = ColorExt::ParseColor(text).value_or(color);
}

} // namespace Kestrane::Fablion
