#pragma once

#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// What is drawn in front and what a finger hits first both follow the tree: this keeps that order.
class FblLayerController : public IComponentController {
public:
	FblLayerController(FblGameController& gameController, SceneObject& gameContent, SceneObject& dragLayer);

	static constexpr int InFront = std::numeric_limits<int>::max(), ByHeight = -1;
	// Things whose feet differ by less stand side by side: authored ones stand within a few pixels of their board.
	static constexpr float AsHigh = 0.08f;
	// The one way to put an object elsewhere: among the children of that one, after so many of them. Whoever held it
	// until now hears of it.
	void ChangeParent(FblObject& obj, SceneObject& newParent, int index);
	void OnStartGame() override;
	void ToDragLayer(FblObject& obj);
	void OnObjectStartDrag(FblObject& draggedObj);
	void OnObjectEndDrag(FblObject& draggedObj);
	void OnNoDestination(FblObject& obj); // into the front group
	void ForceReleaseDraggedObj(FblObject& toRelease);
	void ForceReleaseDraggedObjs();

	int GetRaycastLayerOrderIndex(SceneObject& t); // larger is nearer to the viewer; -1: can't be touched by order
	FblObject* GetMostTopLayerObject(const std::vector<Ref<FblObject>>& objects);
	// Where something with this bottom goes among the parent's children; landing itself isn't counted.
	static int GetIndexInParentBasedOnBottom(
		float bottomToCheck, SceneObject& parent, const FblObject* landing = nullptr);
	int GetIndexInParentBasedOnWave(float bottomToCheck, SceneObject& parent, const FblObject* landing = nullptr);

	static void AddNewObject(SceneObject& newGO, int indexInParent, bool isAdd); // made while playing, or come home
	static void SortIn(FblObject& obj); // as if it had been there all along: behind what stands as near, or nearer
	void RemoveObject(SceneObject& toRemoveGO, bool sortingGroup); // about to be destroyed
	void SetLastSibling(FblObject& obj);
	void SetFirstSibling(FblObject& obj);
	void SetSiblingIndex(FblObject& obj, int indexSibling);

	FblObject* FrontGroup() const { return m_frontGroup; }

private:
	void TellTaken(FblObject& obj, FblUnmoveColliderPart& rest);
	static void MergeFloor(SceneObject& floor);
	static void AddSortingGroup(SceneObject& parent, SortingGroup* group, int startIndex);
	void RemoveSortingGroup(SceneObject& parent, int startIndex, int newIndex);

	Ref<FblGameController> m_gameController;
	Ref<SceneObject> m_gameContent, m_dragLayer;
	Ref<FblObject> m_frontGroup;
	std::vector<Ref<FblObject>> m_inDragLayerObjs;
};

} // namespace Kestrane::Fablion
