#include "roleplay/model/own_tree.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

static constexpr const char* CameraFlashTag = "CameraFlash";

void FblUtils::GetSpritesInTransform(
	SceneObject& t, std::vector<SpriteRenderer*>& result, const std::string& excludeName) {
	std::string name = StringExt::ToLower(t.name);
	auto* renderer = t.Get<SpriteRenderer>();
	bool isExcluded =
		name.find("debug") != std::string::npos || (!excludeName.empty() && name == StringExt::ToLower(excludeName));
	if (renderer && !isExcluded) result.push_back(renderer);
	if (t.Get<FblObject>()) return;
	for (size_t i = 0; i < t.ChildCount(); i++) GetSpritesInTransform(t.Child(i), result, excludeName);
}

void FblUtils::SetMasked(const FblObject& object, bool isMasked) {
	std::vector<SpriteRenderer*> pictures;
	GetSpritesInTransform(*object.Parts().Trans(), pictures, "");
	for (SpriteRenderer* picture : pictures)
		picture->mask = isMasked ? MaskInteraction::VisibleInside : MaskInteraction::None;
}

bool FblUtils::IsSpecialTag(const SceneObject& t) {
	return t.tag == Constants::DrinkTextureTag || t.tag == Constants::NonPartTag || t.tag == CameraFlashTag;
}

} // namespace Kestrane::Fablion
