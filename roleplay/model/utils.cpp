#include "roleplay/model/utils.h"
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

bool FblUtils::CheckWithComparisonType(
	const std::string& mainPointer, const std::string& pivotPointer, ComparisonType type) {
	if (type == ComparisonType::Match) return mainPointer == pivotPointer;
	return StringExt::Matches(pivotPointer, mainPointer, type);
}

void ReferrenceUniqueCheck::AddData(SceneObject* obj) {
	if (!obj) return;
	for (auto& entry : data)
		if (entry.obj == obj) return void(entry.existCount++);
	data.push_back({obj, 1});
}

void ReferrenceUniqueCheck::AddRange(const std::vector<SceneObject*>& objs) {
	for (SceneObject* obj : objs) AddData(obj);
}

std::vector<ReferrenceUniqueCheck::ReferrenceData> ReferrenceUniqueCheck::GetAllNotUnique() const {
	std::vector<ReferrenceData> repeated;
	for (auto& entry : data)
		if (entry.existCount > 1) repeated.push_back(entry);
	return repeated;
}

} // namespace Kestrane::Fablion
