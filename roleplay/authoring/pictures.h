#pragma once

// What builders share: pictures on objects, and places.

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

// A component that what it's like may have brought along.
template <class T> T& Its(SceneObject& object) {
	auto* present = object.Get<T>();
	return present ? *present : object.Add<T>();
}

SceneObject& AddChild(SceneObject& parent, const std::string& name, Vector2 at = {}, const char* layer = nullptr);
SpriteRenderer& AddPicture(
	SceneObject& parent, const std::string& name, const SpritePtr& sprite, Vector2 at = {}, int order = 0);

// Where a finger finds an object: "Parts/TapArea". Without a size, FitTapArea makes it as large as what is seen of the
// object, which is often less than the view boxes of its pictures.
SceneObject& AddTapArea(SceneObject& parts, Vector2 size = {});
void FitTapArea(SceneObject& object, float least = 0);

// Where things are put into: see "Places".
struct UnmoveCollideableData& AddPlace(SceneObject& object, const std::string& name, Vector2 at, Vector2 size);

// A pixel of a picture, from its upper left corner, seen from its middle.
Vector2 PointOf(const Sprite& picture, Vector2 pixel);

// Where a hand takes what a picture shows: by its handle, or so low that a face stays free. A stick is held in its
// middle, and what is small lies on the fist. What is wide reaches outwards, away from the holder's face.
struct Grips {
	Vector2 left, right;
};
Grips GripsOf(const Sprite& picture);

// The soft shade on the ground under something as wide as that. Pictures keep a rim of 3 pixels below the feet.
void AddShade(SceneObject& parent, float width, float lowerEdge);

// The shadow of something that hangs on the wall.
void AddWallShadow(SceneObject& parts, const SpritePtr& sprite);

// An answer to taps: the part wobbles with a sound, large ones less.
void AddWobble(SceneObject& object, SceneObject& part, const std::string& sound, Vector2 size);

} // namespace Kestrane::Fablion
