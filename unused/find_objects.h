#pragma once

#include "roleplay/model/own_tree.h"

namespace Kestrane::Fablion::FblUtils {

// Whether a thing's rule (first) names the place (second) that it lies in. Unlike StringExt::Matches it always regards
// case. A place holds what the scene has below it, whatever the rules say.
bool CheckWithComparisonType(const std::string& mainPointer, const std::string& pivotPointer, ComparisonType type);

template <class T> std::vector<FblObject*> FindFblObjectsWithComponent(const std::vector<FblObject*>& objects) {
	std::vector<FblObject*> found;
	for (FblObject* object : objects) {
		std::vector<T*> components;
		GetComponentsInTransform(*object, object->Object(), components);
		if (!components.empty()) found.push_back(object);
	}
	return found;
}

} // namespace Kestrane::Fablion::FblUtils
