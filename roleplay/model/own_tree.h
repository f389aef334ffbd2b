#pragma once

#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Walks over an object's own part of the tree: they stop at objects that are scene objects of their own.
namespace FblUtils {

void GetSpritesInTransform(SceneObject& t, std::vector<SpriteRenderer*>& result, const std::string& excludeName);
void SetMasked(const FblObject& object, bool isMasked); // it shows only inside masks: it comes out of a slot
bool IsSpecialTag(const SceneObject& t);                // sprites that don't belong to the object's body

template <class T> void GetComponentsInTransform(const FblObject& checkedObj, SceneObject& t, std::vector<T*>& result) {
	if (FblObject* other = t.Get<FblObject>(); other && other != &checkedObj) return;
	for (T* component : t.GetAll<T>()) result.push_back(component);
	for (size_t i = 0; i < t.ChildCount(); i++) GetComponentsInTransform(checkedObj, t.Child(i), result);
}

} // namespace FblUtils

} // namespace Kestrane::Fablion
