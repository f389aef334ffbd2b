#pragma once

#include "engine/sprite.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// What was drawn on a surface, as a PNG file. The location's save names it; both are written in one go.
class CanvasFile {
public:
	// The name for the location's save. A blank surface (no drawing) has none, and its old file goes.
	std::string Save(IDataSerializer& serializer, const FblObject& surface, const Texture* drawing);
	// None unless it's a picture of the size of that canvas.
	TexturePtr Load(IDataSerializer& serializer, const std::string& name, const Texture& canvas);

private:
	std::string m_latestPath;      // of this surface, below Canvas/
	std::vector<Color32> m_latest; // what is there: a large picture takes as long as all else that is saved
};

} // namespace Kestrane::Fablion
