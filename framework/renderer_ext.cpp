/*
 * Measures sprites in world units, tests them against points, each other and a camera, and changes
 * their colour, turn and place. The tests use world bounds, which are upright boxes, so a turned
 * sprite counts with the empty corners around it. The setters return the renderer they were given,
 * so calls can be chained.
 */
#include "framework/renderer_ext.h"
#include "framework/color_ext.h"
#include "framework/rect_ext.h"
#include "framework/transform_ext.h"

namespace Kestrane::SpriteRendererExtensions {

Vector3 UnscaledSize(const SpriteRenderer& s) {
	// A bounds width of 6 with a horizontal scale amount of 3 gives 2. The depth is passed on
	// undivided.
	Vector3 size = Size(s), scale = s.Object().Scale();
	return {size.x / TransformExt::ScaleAmount(scale.x), size.y / TransformExt::ScaleAmount(scale.y), size.z};
}

Vector2 WorldSize(const SpriteRenderer& s, bool roundDown) {
	// No sprite gives zero. The object's scale plays no part: 100 pixels at 32.5 a unit give 100 /
	// 33 = 3.03 with roundDown and 100 / 32 = 3.125 without.
	if (!s.sprite) return {};
	float pixelsPerUnit = s.sprite->pixelsPerUnit;
	return s.sprite->pixelSize / (roundDown ? std::ceil(pixelsPerUnit) : std::floor(pixelsPerUnit));
}

Bounds MaxBounds(const std::vector<SpriteRenderer*>& renderers) {
	// Both corners start at the origin, so one renderer from x 2 to 5 gives 0 to 5.
	Vector3 min, max;
	for (const SpriteRenderer* renderer : renderers) {
		Vector3 low = renderer->WorldBounds().Min(), high = renderer->WorldBounds().Max();
		min = {std::min(min.x, low.x), std::min(min.y, low.y), std::min(min.z, low.z)};
		max = {std::max(max.x, high.x), std::max(max.y, high.y), std::max(max.z, high.z)};
	}
	return Bounds::FromMinMax(min, max);
}

bool Contains(const SpriteRenderer& s, Vector2 point) {
	Vector3 min = s.WorldBounds().Min(), max = s.WorldBounds().Max();
	return point.x >= min.x && point.y >= min.y && point.x <= max.x && point.y <= max.y;
}

bool Intersects(const SpriteRenderer& lhs, const SpriteRenderer& rhs) {
	return BoundsExtensions::Intersects(lhs.WorldBounds(), rhs.WorldBounds());
}

bool IsVisibleFrom(const SpriteRenderer& s, const Camera& camera) {
	return BoundsExtensions::IsVisibleFrom(s.WorldBounds(), camera);
}

SpriteRenderer& SetColor(SpriteRenderer& s, ::Color c) { return s.color = c, s; }
SpriteRenderer& SetColor(SpriteRenderer& s, std::span<const float> rgba) {
	return SetColor(s, ColorExt::WithChannels(s.color, rgba));
}
SpriteRenderer& SetAlpha(SpriteRenderer& s, float a) { return s.color.a = a, s; }

float Rotation(const SpriteRenderer& s) { return TransformExt::LocalRotation(s.Object()); }
SpriteRenderer& SetLocalRotation(SpriteRenderer& s, float r) {
	return TransformExt::SetLocalRotation(s.Object(), r), s;
}
SpriteRenderer& SetPos(SpriteRenderer& s, Vector2 worldPos) { return TransformExt::SetPos(s.Object(), worldPos), s; }

} // namespace Kestrane::SpriteRendererExtensions

namespace Kestrane::Polygon2DExtensions {

PolygonCollider2D& RefreshCollider(PolygonCollider2D& collider) {
	SceneObject& object = collider.Object();
	// The settings are read before the old collider goes. Callers must go on with the returned
	// reference, not the one they passed in.
	bool isTrigger = collider.isTrigger;
	Vector2 offset = collider.offset;
	collider.DestroyComponent();
	auto& fresh = object.Add<PolygonCollider2D>();
	fresh.isTrigger = isTrigger;
	fresh.offset = offset;
	return fresh;
}

} // namespace Kestrane::Polygon2DExtensions
