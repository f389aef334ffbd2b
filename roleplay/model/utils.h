#pragma once

#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Walks over an object's own part of the tree: they stop at objects that are scene objects of their own.
namespace FblUtils {

void GetSpritesInTransform(SceneObject& t, std::vector<SpriteRenderer*>& result, const std::string& excludeName);
void SetMasked(const FblObject& object, bool isMasked); // it shows only inside masks: it comes out of a slot
bool IsSpecialTag(const SceneObject& t);                // sprites that don't belong to the object's body
// Whether a thing's rule (first) names the place (second) that it lies in. Unlike StringExt::Matches it always regards
// case. Unused so far: a place holds what the scene has below it, whatever the rules say.
bool CheckWithComparisonType(const std::string& mainPointer, const std::string& pivotPointer, ComparisonType type);

template <class T> void GetComponentsInTransform(const FblObject& checkedObj, SceneObject& t, std::vector<T*>& result) {
	if (FblObject* other = t.Get<FblObject>(); other && other != &checkedObj) return;
	for (T* component : t.GetAll<T>()) result.push_back(component);
	for (size_t i = 0; i < t.ChildCount(); i++) GetComponentsInTransform(checkedObj, t.Child(i), result);
}

// Unused so far.
template <class T> std::vector<FblObject*> FindFblObjectsWithComponent(const std::vector<FblObject*>& objects) {
	std::vector<FblObject*> found;
	for (FblObject* object : objects) {
		std::vector<T*> components;
		GetComponentsInTransform(*object, object->Object(), components);
		if (!components.empty()) found.push_back(object);
	}
	return found;
}

} // namespace FblUtils

// Hooks for logging that write nothing. Unused so far.
namespace FblDebug {
inline void Log(const std::string&, const std::string&, const std::string&) {}
inline void Log(const std::string&) {}
inline void Error(const std::string&) {}
inline void Warning(const std::string&) {}
inline void Check(const std::string&) {}
inline void Info(const std::string&) {}
} // namespace FblDebug

// Finds objects that a list names more than once. Unused so far: for whoever checks authored lists.
class ReferrenceUniqueCheck {
public:
	struct ReferrenceData {
		Ref<SceneObject> obj;
		int existCount = 1;
	};
	void AddData(SceneObject* obj);
	void AddRange(const std::vector<SceneObject*>& objs);
	bool IsAllUnique() const { return GetAllNotUnique().empty(); }
	std::vector<ReferrenceData> GetAllNotUnique() const;

private:
	std::vector<ReferrenceData> data;
};

} // namespace Kestrane::Fablion
