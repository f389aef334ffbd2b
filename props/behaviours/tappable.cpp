#include "props/behaviours/tappable.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblTappable::Authored(Fields& f) {
	FblComponentActive::Authored(f);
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

std::string FblTappable::ComponentSave(IDataSerializer& serializer, GameDataModel::ObjectData&, bool isEditorSave) {
	return serializer.ToJson(FblTappableSaveModel{isEditorSave ? m_startIdx : m_idx});
}

void FblTappable::ComponentJsonRead(const std::string& json, IDataSerializer& serializer) {
	auto saved = serializer.LoadJsonText<FblTappableSaveModel>(json);
	if (saved && saved->m_tapIndex >= -1 && saved->m_tapIndex < int(m_tapData.size())) m_idx = saved->m_tapIndex;
}

COMPONENT(FblTappable)

} // namespace Kestrane::Fablion
