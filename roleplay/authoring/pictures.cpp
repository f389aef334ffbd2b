#include "roleplay/authoring/pictures.h"
#include "engine/layers.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/ground/contact_shade.h"
#include "roleplay/hand/tap_random_tween_rotation.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/own_tree.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// A board with a darker rim, so that neighbours of one colour can be told apart.
static SpritePtr PlainBoard(Vector2 size, Color color) {
	auto texture = std::make_shared<Texture>(
		std::max(1, int(std::lround(size.x * 100))), std::max(1, int(std::lround(size.y * 100))));
	Color32 inside = ToColor32(color), rim = ToColor32({color.r * 0.7f, color.g * 0.7f, color.b * 0.7f, color.a});
	for (int y = 0; y < texture->height; y++)
		for (int x = 0; x < texture->width; x++) {
			int edge = std::min({x, y, texture->width - 1 - x, texture->height - 1 - y});
			texture->pixels[size_t(y) * texture->width + x] = edge < 3 ? rim : inside;
		}
	return ToSprite(texture);
}

SpritePtr PictureRecord::LoadFor(const SceneObject& object) const {
	if (picture.empty()) return PlainBoard(size, color);
	SpritePtr sprite = LoadSprite(picture, Missing::IsFine);
	if (!sprite) ReportProblem("no picture \"" + picture + "\"", &object);
	return sprite;
}

SceneObject& AddChild(SceneObject& parent, const std::string& name, Vector2 at, const char* layer) {
	SceneObject& child = parent.Adopt(std::make_unique<SceneObject>(name));
	child.SetLocalPosition(at);
	if (layer) child.layer = LayerOf(layer);
	return child;
}

SpriteRenderer& AddPicture(
	SceneObject& parent, const std::string& name, const SpritePtr& sprite, Vector2 at, int order) {
	auto& renderer = AddChild(parent, name, at).Add<SpriteRenderer>();
	renderer.sprite = sprite;
	renderer.order = order;
	return renderer;
}

Vector2 PointOf(const Sprite& picture, Vector2 pixel) {
	return {pixel.x / 60 - picture.size.x / 2, picture.size.y / 2 - pixel.y / 60};
}

SceneObject& AddTapArea(SceneObject& parts, Vector2 size) {
	SceneObject& area = AddChild(parts, Constants::UserTapAreaName, {}, Constants::LayerUserInput);
	area.Add<BoxCollider2D>().size = size;
	area.Add<FblTapArea>();
	return area;
}

void FitTapArea(SceneObject& object, float least) {
	SceneObject* area = object.Find("Parts/TapArea");
	auto* box = area ? area->Get<BoxCollider2D>() : nullptr;
	if (!box || box->size != Vector2()) return;
	std::vector<SpriteRenderer*> pictures;
	FblUtils::GetSpritesInTransform(*area->Parent(), pictures, "");
	Vector2 low{1e9f, 1e9f}, high = low * -1;
	for (SpriteRenderer* picture : pictures) {
		if (!picture->sprite || !picture->Object().IsSelfActive() || FblUtils::IsSpecialTag(picture->Object()))
			continue;
		Rect seen = picture->sprite->visible;
		for (float x : {seen.x, seen.x + seen.width})
			for (float y : {seen.y, seen.y + seen.height}) {
				Vector2 corner = area->Parent()->PointToLocal(picture->Object().PointToWorld({x, y}));
				low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
				high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
			}
	}
	if (low.x > high.x) return;
	// Small things get some room for small fingers; upwards, since what is grabbed far below its bottom slides.
	box->size = {std::max(high.x - low.x, least), std::max(high.y - low.y, least)};
	box->offset = {(low.x + high.x) / 2, low.y + box->size.y / 2};
}

void AddShade(SceneObject& parent, float width, float lowerEdge) {
	SpritePtr sprite = LoadSprite("Sprites/Effects/shade");
	if (!sprite) return;
	constexpr float rim = 0.05f, overhang = 1.14f, aside = 0.05f, largestHeight = 0.66f;
	auto& shade = AddPicture(parent, "Shade", sprite, {width * aside, lowerEdge + rim}, -1);
	shade.color = ToColor(UnmoveCollideableData().m_shadeColor);
	shade.Object().tag = Constants::NonPartTag;
	float height = std::min(width * 0.24f, largestHeight);
	shade.Object().SetLocalScale({width * overhang / sprite->size.x, height / sprite->size.y, 1});
	shade.Object().Add<FblContactShade>();
}

void AddWallShadow(SceneObject& parts, const SpritePtr& sprite) {
	auto& shadow = AddPicture(parts, "WallShadow", sprite, {0.117f, -0.15f}, -1);
	shadow.color = {0.12f, 0.39f, 0.5f, 0.2f};
	shadow.Object().tag = Constants::NonPartTag;
}

void AddWobble(SceneObject& object, SceneObject& part, const std::string& sound, Vector2 size) {
	auto& wobble = object.Add<TapRandomTweenRotation>();
	float angle = std::min(18 / std::max(size.x, size.y), 25.0f);
	wobble.m_target = &part;
	wobble.m_angle = {-angle, angle};
	wobble.m_duration = {0.08f, 0.14f};
	wobble.m_numTween = {3, 4};
	wobble.m_onTapSfx = {{sound, ""}};
}

} // namespace Kestrane::Fablion
