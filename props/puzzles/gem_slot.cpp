#include "props/puzzles/gem_slot.h"
#include "engine/classes.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

void FblGemShape::InitComponent() {
	if (m_shapeId.empty()) return;
	std::string shape = StringExt::ToLower(m_shapeId);
	shape[0] = char(std::toupper(shape[0]));
	// Scene files may wait for the last one, spelt so.
	FitInto(*Owner(), "Gem" + shape + "Slot", "ev_insert_slot", "ev_insest_slot");
}

void FblGemSlot::FindGems() {
	for (size_t i = 0; i < m_slots.size(); i++)
		m_attached[i] = m_slots[i] ? m_slots[i]->Object().GetBelow<FblGemShape>() : nullptr;
	m_isComplete = CheckAllSlotFilled();
}

void FblGemSlot::OnSubmitItem(const ColliderTriggerData& data) {
	auto* gem = data.mover.GetFblComponent<FblGemShape>();
	for (size_t i = 0; gem && i < m_slots.size(); i++) {
		if (!m_slots[i] || m_slots[i] != data.collidedPart2) continue;
		m_attached[i] = gem;
		if (!CheckAllSlotFilled()) return;
		m_isComplete = true;
		return BroadcastEvent(BaseSenderEv("ev_gem_complete"));
	}
}

void FblGemSlot::OnRemoveItem(const ColliderTriggerData& data) {
	auto* gem = data.mover.GetFblComponent<FblGemShape>();
	auto slot = std::ranges::find(m_attached, gem, &Ref<FblGemShape>::Get);
	if (!gem || slot == m_attached.end()) return;
	*slot = nullptr;
	if (std::exchange(m_isComplete, false)) BroadcastEvent(BaseSenderEv("ev_gem_removed"));
}

bool FblGemSlot::CheckAllSlotFilled() const {
	return std::ranges::all_of(m_attached, [](FblGemShape* gem) { return gem; });
}

COMPONENT(FblGemShape)
COMPONENT(FblGemSlot)

} // namespace Kestrane::Fablion
