#include "roleplay/authoring/pictures.h"
#include <optional>

namespace Kestrane::Fablion {

constexpr float step = 0.07f; // half a square of a picture's cover

// The middle of an arch at the top that has air under it.
static std::optional<Vector2> HandleOf(const Sprite& picture) {
	constexpr float thickest = 0.36f;
	auto goOn = [&](Vector2 from, Vector2 way, bool isSolid) {
		while (picture.visible.Contains(from) && (picture.CoverAt(from) == Cover::Opaque) == isSolid)
			from += way * step;
		return from;
	};
	Rect seen = picture.visible;
	Vector2 top{seen.x + seen.width / 2, seen.y + seen.height - step / 2}, under = goOn(top, {0, -1}, true);
	auto isClosed = [&](Vector2 way) { return seen.Contains(goOn(under, way, false)); };
	bool isArch = under != top && top.y - under.y < thickest && isClosed({-1, 0}) && isClosed({1, 0});
	return isArch && isClosed({0, -1}) ? std::optional((top + under) / 2) : std::nullopt;
}

struct Slice {
	float middle, width;
};

// What is seen at a share of the picture's height.
static Slice SliceAt(const Sprite& picture, float height) {
	Rect seen = picture.visible;
	float sum = 0, count = 0;
	for (float x = seen.x; x < seen.x + seen.width; x += step)
		if (picture.CoverAt({x, seen.y + height * seen.height}) != Cover::None) sum += x, count++;
	return {count > 0 ? sum / count : seen.x + seen.width / 2, count * step};
}

// From its lower to its upper edge there.
static Vector2 ColumnAt(const Sprite& picture, float x) {
	float low = picture.visible.y, high = low + picture.visible.height;
	while (low < high && picture.CoverAt({x, low}) == Cover::None) low += step;
	while (low < high && picture.CoverAt({x, high}) == Cover::None) high -= step;
	return {low, high};
}

Grips GripsOf(const Sprite& picture) {
	constexpr float small = 0.9f, tall = 1.4f, thin = 0.3f, wide = 1.2f, inward = 0.4f;
	Rect seen = picture.visible;
	auto handle = seen.height > small ? HandleOf(picture) : std::nullopt;
	if (handle) return {*handle, *handle};

	Slice upper = SliceAt(picture, 0.7f);
	bool isBroom = seen.height > tall && upper.width < thin && SliceAt(picture, 0.2f).width > 2 * upper.width;
	Vector2 stick{upper.middle, seen.y + 0.7f * seen.height};
	if (isBroom) return {stick, stick};

	bool isStick = seen.width < seen.height / 4;
	bool hangs = seen.height > small && seen.width > std::max(wide, seen.height);
	auto at = [&](float x) {
		auto [low, high] = ColumnAt(picture, x);
		if (hangs) return Vector2{x, high - 0.2f};
		return Vector2{x, isStick ? (low + high) / 2 : low + 0.4f * (high - low) - 0.3f};
	};
	float x = SliceAt(picture, 0.4f).middle;
	return {at(std::max(x, seen.x + seen.width - inward)), at(std::min(x, seen.x + inward))};
}

} // namespace Kestrane::Fablion
