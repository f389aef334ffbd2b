#include "roleplay/hand/user_input.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

int SwipeEventData::Direction() const {
	auto sign = [](float v) { return (v > 0) - (v < 0); };
	return Axis() == 0 ? sign(Delta.x) : -sign(Delta.y);
}

// ---- FblTapArea

void FblTapArea::Authored(Fields& f) { f("m_owner", m_owner); }

void FblTapArea::InitTapArea() { m_collider2D = Object().Get<Collider2D>(); }

// ---- FblPressable

void FblPressable::Authored(Fields& f) {
	f("m_duration", m_duration);
	f("m_hasStartPressEv", m_hasStartPressEv), f("m_startPressEv", m_startPressEv);
	f("m_hasHoldEv", m_hasHoldEv), f("m_holdEv", m_holdEv);
	f("m_hasReleaseEv", m_hasReleaseEv), f("m_releaseEv", m_releaseEv);
	f("m_isAdditive", m_isAdditive);
}

void FblPressable::InitComponent() { m_timer.emplace(m_duration); }

void FblPressable::OnStartPress() {
	if (IsActive() && m_hasStartPressEv) BroadcastEvent(m_startPressEv);
}

void FblPressable::OnPress(float dt) {
	if (!m_timer || m_timer->UpdateTimer(dt)) return;
	if (m_isAdditive) m_timer.reset();
	else m_timer->Reset();
	if (IsActive() && m_hasHoldEv) BroadcastEvent(m_holdEv);
}

void FblPressable::OnReleasePress() {
	if (m_timer && !m_isAdditive) m_timer->Reset();
	if (IsActive() && m_hasReleaseEv) BroadcastEvent(m_releaseEv);
}

// ---- FblUserInputTapWithDisabler

void FblUserInputTapWithDisabler::InitComponent() { m_disablers.clear(); }

void FblUserInputTapWithDisabler::AddDisabler(ITappableDisabler& disabler, bool clearWhenStartDrag) {
	for (auto& data : m_disablers)
		if (data.m_disabler == &disabler) return;
	m_disablers.push_back({&disabler, clearWhenStartDrag});
}

void FblUserInputTapWithDisabler::RemoveDisabler(ITappableDisabler& disabler) {
	std::erase_if(m_disablers, [&](auto& data) { return data.m_disabler == &disabler; });
}

void FblUserInputTapWithDisabler::ClearOnStartDrag() {
	std::erase_if(m_disablers, [](auto& data) { return data.m_clearWhenStartDrag; });
}

// A disabler that is gone blocks nothing.
bool FblUserInputTapWithDisabler::IsAccessible() const {
	return IsActive() && std::ranges::none_of(m_disablers, [](auto& data) { return data.m_disabler.Get(); });
}

COMPONENT(FblTapArea)
COMPONENT(FblPressable)

} // namespace Kestrane::Fablion
