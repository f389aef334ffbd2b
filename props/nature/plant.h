#pragma once

#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/colliders.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// What grows on a plant: it swells into view there, and is picked by being dragged away.
class FblPlantGrowable : public FblComponentActive, public IStartDragListener {
public:
	std::function<void(FblPlantGrowable&)> OnDrag; // for the plant that it grows on

	void Grow();
	void SetGrowingState(bool value) { m_isGrowing = value; }
	void OnStartDrag() override;
	void Settle() override;

private:
	bool m_isGrowing = false;
	TweenRef m_tween;
};

// Comes out of the earth, bears fruit, and goes when the last of it was picked.
class FblPlant : public FblComponentActive, public ITrashTrigger {
public:
	enum class GrowState { none, growing, destroyed };
	struct ObjectToGrow {
		Ref<FblPlantGrowable> m_object; // the template
		Ref<FblPlaceColliderPart> m_place;
		void List(Fields& f) { f("m_object", m_object), f("m_place", m_place); }
	};

	std::function<void(FblPlant&)> OnStartDestroy, OnDestroy; // for the soil that it stands in: it goes, it's gone

	void Authored(Fields& f) override;
	void InitComponent() override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void Settle() override;

	void Grow();
	void InitDefaultItem(bool initGrow) { GrowObjects(true, initGrow); } // all is there at once
	void OnItemTrashed(FblObject& item) override;
	GrowState State() const { return m_growState; }
	const std::vector<Ref<FblPlantGrowable>>& Items() const { return m_items; }

private:
	void GrowObjects(bool skipAnimation, bool initGrow);
	void SetGrowItemState(bool value);
	void AddItem(FblPlantGrowable& item);
	void ItemRemoved(FblPlantGrowable& item);
	void ScaleTree(float scale);
	void FindAges();
	void ShowAge(float progress);
	Wait TreeGrows(float from, float to);
	Routine GrowTree();
	Routine End();
	void Vanish();

	static constexpr float m_growTreeTime = 1.2f;
	std::vector<ObjectToGrow> m_toGrow;
	Ref<SceneObject> m_tree;   // the trunk; none: it has nothing but what it bears
	Ref<SceneObject> m_sample; // shows its author how it will look
	bool m_isFlower = false;   // what it bears comes with it instead of after the trunk
	GrowState m_growState = GrowState::none;
	std::vector<SpritePtr> m_ages;  // while it grows: the sprout, the young plant, the whole one
	bool m_itemGrowPending = false; // the trunk still grows, and bears nothing yet
	std::vector<Ref<FblPlantGrowable>> m_items;
	struct {
		bool m_isHiding = false;
		std::vector<std::string> m_items;
	} m_loaded;
};

} // namespace Kestrane::Fablion
