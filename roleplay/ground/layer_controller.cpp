#include "roleplay/ground/layer_controller.h"
#include "framework/renderer_ext.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/outer_space_area.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"
#include "roleplay/scene/game_persister.h"

namespace Kestrane::Fablion {

FblLayerController::FblLayerController(
	FblGameController& gameController, SceneObject& gameContent, SceneObject& dragLayer)
	: m_gameController(&gameController), m_gameContent(&gameContent), m_dragLayer(&dragLayer) {
	SceneObject* frontGroup = gameContent.FindChild("FrontGroup");
	if (frontGroup) m_frontGroup = frontGroup->Get<FblObject>();
	for (auto& group : gameContent.Children()) AddSortingGroup(*group, nullptr, 0); // authors leave all orders at 0
}

// ---- Who lies where

void FblLayerController::ChangeParent(FblObject& obj, SceneObject& newParent, int index) {
	auto& transform = obj.RootTransform();
	int oldIndex = transform.GetSiblingIndex();
	Ref<SceneObject> oldParent = transform.GetParent();
	Ref<FblUnmoveColliderPart> rest = obj.Parenting().GetUnmoveColliderPart();

	m_gameController->GetOuterSpaceController().RemoveFromSpace(obj);
	transform.SetParent(&newParent);
	transform.SetZ(0);
	if (oldParent) RemoveSortingGroup(*oldParent, oldIndex, oldIndex);
	SetSiblingIndex(obj, index);
	FblObject* holder = obj.Parenting().Parent();
	if (holder) m_gameController->GetWaterSurfaceController().AddChildOnWaterSurface(*holder, obj);
	auto* surface = dynamic_cast<FblSurfacePart*>(rest.Get());
	auto* next = dynamic_cast<FblSurfacePart*>(obj.Parenting().GetUnmoveColliderPart());
	bool isOnAnother = surface && next && surface != next;
	if (rest && rest->OwnerObject() && (rest->OwnerObject() != holder || isOnAnother)) TellTaken(obj, *rest);
}

// Whoever held it hears that it's gone, however that came about. Of what it does with it itself it hears only when that
// lies on another of its surfaces then.
void FblLayerController::TellTaken(FblObject& obj, FblUnmoveColliderPart& rest) {
	m_gameController->GetGravityController().SinkIn(*rest.OwnerObject());
	if (auto* place = dynamic_cast<FblPlaceColliderPart*>(&rest))
		return m_gameController->GetCollisionController().OnTaken(obj, *place);
	for (auto* listener : rest.OwnerObject()->ComponentSystem().GetComponents<ISurfaceColliderRemoved>())
		listener->OnObjectRemoved(obj.GetFblComponent<FblGravityable>());
}

void FblLayerController::ToDragLayer(FblObject& obj) { ChangeParent(obj, *m_dragLayer, InFront); }

void FblLayerController::OnObjectStartDrag(FblObject& draggedObj) {
	m_inDragLayerObjs.push_back(&draggedObj);
	ToDragLayer(draggedObj);
}

void FblLayerController::OnObjectEndDrag(FblObject& draggedObj) {
	std::erase_if(m_inDragLayerObjs, [&](auto& obj) { return !obj || obj == &draggedObj; });
}

void FblLayerController::OnNoDestination(FblObject& obj) {
	if (m_frontGroup) ChangeParent(obj, m_frontGroup->Object(), InFront);
}

void FblLayerController::ForceReleaseDraggedObj(FblObject& toRelease) {
	if (std::ranges::find(m_inDragLayerObjs, &toRelease, &Ref<FblObject>::Get) == m_inDragLayerObjs.end()) return;
	m_gameController->GetUserInputController().ForceRelease(toRelease);
	OnObjectEndDrag(toRelease);
}

void FblLayerController::ForceReleaseDraggedObjs() {
	for (auto& obj : std::vector(m_inDragLayerObjs))
		if (obj) m_gameController->GetUserInputController().ForceRelease(*obj);
	m_inDragLayerObjs.clear();
}

// ---- Which is touched first

// Counts depth first to the wanted object; what is named "sample" can't be touched, nor what lies in it.
static bool CountTo(SceneObject& at, const SceneObject& wanted, int& count) {
	if (StringExt::IsEqual(at.name, "sample")) return false;
	if (&at == &wanted) return true;
	count++;
	for (size_t i = 0; i < at.ChildCount(); i++)
		if (CountTo(at.Child(i), wanted, count)) return true;
	return false;
}

// By place in the tree: the game content, then the character panel in front of it. What lies elsewhere has no place in
// it.
int FblLayerController::GetRaycastLayerOrderIndex(SceneObject& t) {
	int count = 0;
	if (m_gameContent && CountTo(*m_gameContent, t, count)) return count;
	CharacterPanelUI* panel = m_gameController->CharacterPanel();
	return panel && CountTo(panel->Object(), t, count) ? count : -1;
}

FblObject* FblLayerController::GetMostTopLayerObject(const std::vector<Ref<FblObject>>& objects) {
	FblObject* pick = nullptr;
	int best = -1;
	for (FblObject* object : objects) {
		if (!object) continue;
		if (object->ComponentSystem().IsLowPrioUnmoveCollider()) { // only when there is no other, whichever came first
			if (best == -1) pick = object;
			continue;
		}
		int order = GetRaycastLayerOrderIndex(object->Object());
		if (order > best) pick = object, best = order;
	}
	return pick;
}

// ---- Where a landing object belongs among the others: in front of those whose bottom is as high, or higher

int FblLayerController::GetIndexInParentBasedOnBottom(
	float bottomToCheck, SceneObject& parent, const FblObject* landing) {
	int index = 0, count = 0; // whoever came in since may stand out of line: hidden behind them is worse than in front
	bool isBehind = true;     // so is what doesn't stand, but was put down after the last one behind it
	for (size_t i = 0; i < parent.ChildCount(); i++) {
		if (landing && &parent.Child(i) == &landing->Object()) continue;
		count++;
		auto* object = parent.Child(i).Get<FblObject>();
		auto* faller = parent.Child(i).Get<FblGravityable>();
		if (object && faller && object->m_bottom) { // known before anything is initialised
			float foot = Collider2DExtensions::WorldBottomBorder(*object->m_bottom) + faller->WayToRest().y;
			isBehind = foot >= bottomToCheck - AsHigh;
		}
		if (isBehind) index = count;
	}
	return index;
}

struct OnFloor {
	SceneObject* thing;
	std::optional<float> foot;
	float left = 0, right = 0; // as far as it's seen

	explicit OnFloor(SceneObject& child) : thing(&child) {
		auto* object = child.Get<FblObject>();
		if (!object || !object->m_bottom) return;
		foot = Collider2DExtensions::WorldBottomBorder(*object->m_bottom);
		left = right = child.Position().x;
		for (auto* picture : child.GetAllBelow<SpriteRenderer>(Search::ActiveOnly)) {
			Bounds box = picture->WorldBounds();
			left = std::min(left, box.Min().x), right = std::max(right, box.Max().x);
		}
	}
	bool Meets(const OnFloor& other) const { return left < other.right && right > other.left; }
};

// What stands fast and what moves come back in an order each, as they were left. Here they meet: what stands nearer
// than a carousel is in front of it, and so is all that lay in front of that. So nothing vanishes behind it overnight.
void FblLayerController::MergeFloor(SceneObject& floor) {
	std::vector<OnFloor> fixed, moving;
	for (auto& child : floor.Children()) {
		auto* object = child->Get<FblObject>();
		bool isMoving = object && ObjectProgressSaver::IsMoveable(*object);
		if (!child->Get<IPerson>()) (isMoving ? moving : fixed).emplace_back(*child); // people come later
	}
	int index = 0;
	auto next = moving.begin();
	for (auto& fixture : fixed) {
		auto behind = next;
		for (auto thing = next; thing < moving.end(); thing++) {
			if (!thing->foot || !fixture.foot) continue; // it goes with the one before it
			bool isNearer = *thing->foot <= *fixture.foot + AsHigh + 0.01f; // a save rounds
			if (isNearer && thing->Meets(fixture)) break;
			if (!isNearer) behind = thing + 1;
		}
		for (; next < behind; next++) next->thing->SetSiblingIndex(index++);
		fixture.thing->SetSiblingIndex(index++);
	}
	for (; next < moving.end(); next++) next->thing->SetSiblingIndex(index++);
	AddSortingGroup(floor, nullptr, 0);
}

void FblLayerController::OnStartGame() {
	for (auto* part : m_gameContent->GetAllBelow<FblSurfacePart>())
		if (auto* data = part->GetUnmoveCollideableData(); data && data->m_isBottomScreenBorder)
			MergeFloor(part->Object());
}

int FblLayerController::GetIndexInParentBasedOnWave(
	float bottomToCheck, SceneObject& parent, const FblObject* landing) {
	auto& water = m_gameController->GetWaterSurfaceController();
	int index = 0;
	for (size_t i = 0; i < parent.ChildCount(); i++) {
		if (landing && &parent.Child(i) == &landing->Object()) continue;
		auto* object = parent.Child(i).Get<FblObject>();
		if (object && water.IsOnWaterSurface(*object) && water.WavePos(*object).y < bottomToCheck) break;
		index++;
	}
	return index;
}

// ---- The order in which siblings are drawn is their order in the tree

void FblLayerController::SetLastSibling(FblObject& obj) {
	obj.RootTransform().SetAsLastSibling();
	AddSortingGroup(*obj.RootTransform().GetParent(), obj.GetSortingGroup(), obj.RootTransform().GetSiblingIndex());
}

void FblLayerController::SetFirstSibling(FblObject& obj) {
	obj.RootTransform().SetAsFirstSibling();
	AddSortingGroup(*obj.RootTransform().GetParent(), obj.GetSortingGroup(), 0);
}

void FblLayerController::SetSiblingIndex(FblObject& obj, int indexSibling) {
	auto& transform = obj.RootTransform();
	int before = transform.GetSiblingIndex();
	transform.SetSiblingIndex(indexSibling);
	AddSortingGroup(*transform.GetParent(), obj.GetSortingGroup(), std::min(before, transform.GetSiblingIndex()));
}

void FblLayerController::AddSortingGroup(SceneObject& parent, SortingGroup* group, int startIndex) {
	int count = int(parent.ChildCount());
	if (startIndex == count - 1) {
		if (group) group->order = startIndex;
		return;
	}
	for (int i = std::max(startIndex, 0); i < count; i++) {
		SceneObject& child = parent.Child(i);
		if (auto* childGroup = child.Get<SortingGroup>()) childGroup->order = i;
		else if (auto* renderer = child.Get<SpriteRenderer>()) renderer->order = i;
	}
}

// Those from here on move up to newIndex. Their orders are written anew, not lowered: on authored surfaces all are 0.
void FblLayerController::RemoveSortingGroup(SceneObject& parent, int startIndex, int newIndex) {
	for (int i = startIndex; i < int(parent.ChildCount()); i++, newIndex++)
		if (auto* group = parent.Child(i).Get<SortingGroup>()) group->order = newIndex;
}

void FblLayerController::AddNewObject(SceneObject& newGO, int indexInParent, bool isAdd) {
	if (!newGO.Parent()) return;
	AddSortingGroup(*newGO.Parent(), newGO.Get<SortingGroup>(), isAdd ? newGO.SiblingIndex() : indexInParent);
}

void FblLayerController::SortIn(FblObject& obj) {
	SceneObject &object = obj.Object(), *parent = object.Parent();
	if (!parent || !obj.m_bottom) return;
	object.SetSiblingIndex(int(parent->ChildCount()) - 1);
	float height = Collider2DExtensions::WorldBottomBorder(*obj.m_bottom);
	object.SetSiblingIndex(GetIndexInParentBasedOnBottom(height + 2 * AsHigh, *parent, &obj));
	AddSortingGroup(*parent, nullptr, 0);
}

void FblLayerController::RemoveObject(SceneObject& toRemoveGO, bool sortingGroup) {
	int index = toRemoveGO.SiblingIndex();
	if (sortingGroup && toRemoveGO.Parent()) RemoveSortingGroup(*toRemoveGO.Parent(), index + 1, index);
}

} // namespace Kestrane::Fablion
