#include "props/rides/depth_order.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblPathTrackSortable::Init() {
	m_group = Object().Get<SortingGroup>();
	m_spriteRenderer = Object().Get<SpriteRenderer>();
}

int FblPathTrackSortable::SortIndex() const {
	return m_group ? m_group->order : m_spriteRenderer ? m_spriteRenderer->order : 0;
}

void FblPathTrackSortable::SetSortIndex(int value) {
	if (m_group) m_group->order = value;
	else if (m_spriteRenderer) m_spriteRenderer->order = value;
}

Sortables SortablesIn(const SceneObject& parent) {
	Sortables found;
	for (SceneObject* child : parent.Children()) {
		auto* sortable = child->Get<FblPathTrackSortable>();
		if (!sortable) continue;
		sortable->Init();
		found.push_back(sortable);
	}
	return found;
}

int LowestOrder(const Sortables& sortables, int lowest) {
	for (FblPathTrackSortable* sortable : sortables)
		lowest = lowest < 0 ? sortable->SortIndex() : std::min(lowest, sortable->SortIndex());
	return lowest;
}

void KeepInFront(const SceneObject& parent, int lowest, int count) {
	std::vector<SortingGroup*> scenery;
	for (SceneObject* child : parent.Children())
		if (auto* group = child->Get<SortingGroup>(); group && !child->Get<FblPathTrackSortable>())
			scenery.push_back(group);
	std::ranges::stable_sort(scenery, {}, &SortingGroup::order);
	int next = lowest + count;
	for (SortingGroup* group : scenery)
		if (group->order > lowest) group->order = next++;
}

void DrawInTurn(const Sortables& sortables, int lowest, bool changesSiblingIndex) {
	for (int i = 0; i < int(sortables.size()); i++) {
		sortables[i]->SetSortIndex(lowest + i);
		if (changesSiblingIndex) sortables[i]->Object().SetSiblingIndex(lowest + i);
	}
}

COMPONENT(FblPathTrackSortable)

} // namespace Kestrane::Fablion
