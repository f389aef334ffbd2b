#pragma once

// What builders share: pictures on objects.

#include "engine/draw.h"

namespace Kestrane::Fablion {

// A picture by path, or a plain coloured board of a size when there is no path.
struct PictureRecord {
	std::string picture; // "Sprites/Playroom/ball"
	Vector2 size{1, 1};
	Color color;
	void List(Fields& f) { f("picture", picture), f("size", size), f("color", color); }
	SpritePtr LoadFor(const SceneObject& object) const; // whose name a complaint tells
};

SceneObject& AddChild(SceneObject& parent, const std::string& name, Vector2 at = {}, const char* layer = nullptr);
SpriteRenderer& AddPicture(
	SceneObject& parent, const std::string& name, const SpritePtr& sprite, Vector2 at = {}, int order = 0);

// Where a finger finds an object: "Parts/TapArea". Without a size, FitTapArea makes it as large as what is seen of the
// object, which is often less than the view boxes of its pictures.
SceneObject& AddTapArea(SceneObject& parts, Vector2 size = {});
void FitTapArea(SceneObject& object, float least = 0);

// What comes into the hand that takes an object: "Parts/Grip". Without one of its own it's found: the loop or the strap of
// what hangs, a handle, or else a low point of the picture.
void AddGrip(SceneObject& parts, bool isHung);

// The soft shade on the ground under something as wide as that. Pictures keep a rim of 3 pixels below the feet.
void AddShade(SceneObject& parent, float width, float lowerEdge);

// The shadow of something that hangs on the wall.
void AddWallShadow(SceneObject& parts, const SpritePtr& sprite);

// An answer to taps: the part wobbles with a sound, large ones less.
void AddWobble(SceneObject& object, SceneObject& part, const std::string& sound, Vector2 size);

} // namespace Kestrane::Fablion
