#include "unused/reference_check.h"

namespace Kestrane::Fablion {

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
