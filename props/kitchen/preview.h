#pragma once

#include "engine/draw.h"

namespace Kestrane::Fablion {

// Shows a picture in a machine's window, as large as fits into it.
inline void ShowFitted(SpriteRenderer& window, const SpritePtr& picture, Vector2 size) {
	window.sprite = picture;
	float scale = picture ? std::min(size.x / picture->size.x, size.y / picture->size.y) : 1;
	window.Object().SetLocalScale({scale, scale, 1});
}

} // namespace Kestrane::Fablion
