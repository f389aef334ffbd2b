#include "roleplay/authoring/pictures.h"
#include "roleplay/scene/constants.h"

namespace Kestrane::Fablion {

constexpr float step = 0.07f; // half a square of the picture's cover

// How high the arch at the top is, if there is air under it.
static std::optional<float> HandleOf(const Sprite& picture) {
	constexpr float thickest = 0.36f;
	Rect seen = picture.visible;
	float middle = seen.x + seen.width / 2, top = seen.y + seen.height - step / 2;
	auto isAir = [&](float x, float y) { return picture.CoverAt({x, y}) == Cover::None; };
	float under = top;
	while (under > top - thickest && !isAir(middle, under)) under -= step;
	if (under == top || !isAir(middle, under)) return std::nullopt;

	auto isClosed = [&](Vector2 way) {
		Vector2 at{middle, under};
		while (seen.Contains(at) && isAir(at.x, at.y)) at += way * step;
		return seen.Contains(at);
	};
	if (!isClosed({-1, 0}) || !isClosed({1, 0}) || !isClosed({0, -1})) return std::nullopt;
	return (top + under) / 2;
}

// So low that a face stays free. What is small lies on the fist, and a stick is held in its middle.
static Vector2 LowGripOf(const Sprite& picture) {
	Rect seen = picture.visible;
	bool isStick = seen.width < seen.height / 4;
	float height = isStick ? seen.height / 2 : 0.4f * seen.height - 0.2f;
	float level = seen.y + std::max(height, step), sum = 0;
	int count = 0;
	for (float x = seen.x + step / 2; x < seen.x + seen.width; x += step)
		if (picture.CoverAt({x, level}) != Cover::None) sum += x, count++;
	return {count ? sum / float(count) : seen.x + seen.width / 2, seen.y + height};
}

void AddGrip(SceneObject& parts, bool isHung) {
	if (parts.FindChild("Grip")) return;
	SceneObject* loop = parts.FindChild("Loop");
	if (!loop && isHung) loop = parts.FindChild(Constants::ColliderWearArea);
	if (loop) return void(AddChild(parts, "Grip", loop->LocalPosition().XY()));

	SceneObject* picture = parts.FindChild("Picture");
	auto* shown = picture ? picture->Get<SpriteRenderer>() : nullptr;
	if (!shown || !shown->sprite) return;
	Vector2 grip = LowGripOf(*shown->sprite);
	if (auto handle = HandleOf(*shown->sprite)) grip = {shown->sprite->visible.x + shown->sprite->visible.width / 2, *handle};
	AddChild(parts, "Grip", parts.PointToLocal(picture->PointToWorld(grip)));
}

} // namespace Kestrane::Fablion
