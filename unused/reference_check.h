#pragma once

#include "engine/object.h"

namespace Kestrane::Fablion {

// Finds objects that a list names more than once. For whoever checks authored lists.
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
