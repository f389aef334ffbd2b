#pragma once

#include "props/crafts/drawing_tool.h"

namespace Kestrane::Fablion {

// What paints on the brick wall.
class IBrickWallDrawingTool : public IDrawingTool {
public:
	virtual Color SelectedColor() const = 0;
	OrderedMap<Ref<IComponent>, std::function<void(Color32)>> OnColorChange; // by the wall, while it is touched
};

} // namespace Kestrane::Fablion
