#pragma once

#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Fits only into slots of its own shape: a "star" into "GemStarSlot1".
class FblGemShape : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_shapeId", m_shapeId); }
	void InitComponent() override;

private:
	std::string m_shapeId;
};

// Tells everybody when all its slots are filled, and when they no longer are.
class FblGemSlot : public FblComponentActive, public IPlaceColliderTrigger {
public:
	void Authored(Fields& f) override { f("m_slots", m_slots); }
	void AfterInitComponent() override { m_attached.resize(m_slots.size()); }
	void OnStartGame() override { FindGems(); }
	void OnSubmitItem(const ColliderTriggerData& data) override;
	void OnRemoveItem(const ColliderTriggerData& data) override;

	void FindGems(); // those that lie in it when the location starts
	bool CheckAllSlotFilled() const;
	const std::vector<Ref<FblGemShape>>& Attached() const { return m_attached; }

private:
	std::vector<Ref<FblPlaceColliderPart>> m_slots;
	std::vector<Ref<FblGemShape>> m_attached; // as m_slots
	bool m_isComplete = false;
};

} // namespace Kestrane::Fablion
