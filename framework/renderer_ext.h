#pragma once

// Sizes and borders of pictures and boxes, in world units.

#include "engine/collide.h"
#include "engine/draw.h"

namespace Kestrane::SpriteRendererExtensions {

inline Vector3 Size(const SpriteRenderer& s) { return s.WorldBounds().size; }
inline float Width(const SpriteRenderer& s) { return Size(s).x; }
inline float Height(const SpriteRenderer& s) { return Size(s).y; }
inline Vector2 HalfSize(const SpriteRenderer& s) { return Size(s).XY() * 0.5f; }
Vector3 UnscaledSize(const SpriteRenderer& s); // as if the object and all above it had scale 1
inline Vector2 UnscaledHalfSize(const SpriteRenderer& s) { return UnscaledSize(s).XY() * 0.5f; }

// From the picture's middle.
inline float RightBorder(const SpriteRenderer& s) { return HalfSize(s).x; }
inline float LeftBorder(const SpriteRenderer& s) { return -HalfSize(s).x; }
inline float TopBorder(const SpriteRenderer& s) { return HalfSize(s).y; }
inline float BottomBorder(const SpriteRenderer& s) { return -HalfSize(s).y; }

inline float WorldRightBorder(const SpriteRenderer& s) { return s.WorldBounds().Max().x; }
inline float WorldLeftBorder(const SpriteRenderer& s) { return s.WorldBounds().Min().x; }
inline float WorldTopBorder(const SpriteRenderer& s) { return s.WorldBounds().Max().y; }
inline float WorldBottomBorder(const SpriteRenderer& s) { return s.WorldBounds().Min().y; }

// The unscaled size around the middle where the picture is.
inline float UnscaledWorldRightBorder(const SpriteRenderer& s) {
	return s.WorldBounds().center.x + UnscaledHalfSize(s).x;
}
inline float UnscaledWorldLeftBorder(const SpriteRenderer& s) {
	return s.WorldBounds().center.x - UnscaledHalfSize(s).x;
}
inline float UnscaledWorldTopBorder(const SpriteRenderer& s) {
	return s.WorldBounds().center.y + UnscaledHalfSize(s).y;
}
inline float UnscaledWorldBottomBorder(const SpriteRenderer& s) {
	return s.WorldBounds().center.y - UnscaledHalfSize(s).y;
}

Vector2 WorldSize(const SpriteRenderer& s, bool roundDown);      // with whole pixels a unit: more of them to round down
Bounds MaxBounds(const std::vector<SpriteRenderer*>& renderers); // around all of them and the world's origin
bool Contains(const SpriteRenderer& s, Vector2 point);
bool Intersects(const SpriteRenderer& lhs, const SpriteRenderer& rhs); // touching is enough
bool IsVisibleFrom(const SpriteRenderer& s, const Camera& camera);

inline ::Color Color(const SpriteRenderer& s) { return s.color; }
SpriteRenderer& SetColor(SpriteRenderer& s, ::Color c);
SpriteRenderer& SetColor(SpriteRenderer& s, std::span<const float> rgba); // as many channels as given
SpriteRenderer& SetAlpha(SpriteRenderer& s, float a);                     // not clamped
float Rotation(const SpriteRenderer& s);                                  // the local one, above -180
SpriteRenderer& SetLocalRotation(SpriteRenderer& s, float r);
SpriteRenderer& SetPos(SpriteRenderer& s, Vector2 worldPos); // keeps z

} // namespace Kestrane::SpriteRendererExtensions

namespace Kestrane::Collider2DExtensions {

inline Vector2 Size(const Collider2D& box) { return box.WorldBounds().size.XY(); }
inline Vector2 HalfSize(const Collider2D& box) { return Size(box) * 0.5f; }
inline Vector2 Pos(const Collider2D& col) { return col.Object().PointToWorld(col.offset); }
inline float X(const Collider2D& box) { return Pos(box).x; }
inline float Y(const Collider2D& box) { return Pos(box).y; }
inline Vector2 LocalPos(const Collider2D& col) { return col.Object().LocalPosition().XY() + col.offset; }

inline float WorldLeftBorder(const Collider2D& box) { return Pos(box).x - HalfSize(box).x; }
inline float WorldRightBorder(const Collider2D& box) { return Pos(box).x + HalfSize(box).x; }
inline float WorldBottomBorder(const Collider2D& box) { return Pos(box).y - HalfSize(box).y; }
inline float WorldTopBorder(const Collider2D& box) { return Pos(box).y + HalfSize(box).y; }

// The local position with the world size.
inline float BottomBorder(const Collider2D& box) { return LocalPos(box).y - HalfSize(box).y; }
inline float TopBorder(const Collider2D& box) { return LocalPos(box).y + HalfSize(box).y; }

} // namespace Kestrane::Collider2DExtensions

namespace Kestrane::Polygon2DExtensions {

// A new collider with the outline of the object's present sprite takes the old one's place.
PolygonCollider2D& RefreshCollider(PolygonCollider2D& collider);

} // namespace Kestrane::Polygon2DExtensions
