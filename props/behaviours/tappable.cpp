#include "props/behaviours/tappable.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblTappable::Authored(Fields& f) {
	f("m_blockBGMovement", m_blockBGMovement), f("m_tapData", m_tapData), f("m_startIdx", m_startIdx);
	f("m_hasNextTapDelay", m_hasNextTapDelay), f("m_delayTapTime", m_delayTapTime);
}

void FblTappable::InitComponent() { m_idx = std::clamp(m_startIdx, -1, int(m_tapData.size()) - 1); }

void FblTappable::OnTap(Collider2D&) {
	if (!IsActive() || m_tapDelayTimer || m_tapData.empty()) return;
	m_idx = (m_idx + 1) % int(m_tapData.size());
	TapSenderEv& next = m_tapData[m_idx];
	PlaySounds(next.m_sfxs, next.m_usingSfxTransform);
	if (m_hasNextTapDelay) m_tapDelayTimer.emplace(m_delayTapTime);
	BroadcastEvent(next);
}

void FblTappable::UpdateComponent(float dt) {
	if (m_tapDelayTimer && !m_tapDelayTimer->UpdateTimer(dt)) m_tapDelayTimer.reset();
}

void FblTappable::OnLoaded() {
	if (m_idx < -1 || m_idx >= int(m_tapData.size())) InitComponent(); // there were more events once
}

COMPONENT(FblTappable)

} // namespace Kestrane::Fablion
