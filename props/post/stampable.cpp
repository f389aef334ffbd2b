#include "props/post/stampable.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "engine/routine.h"
#include "props/home/safe_box.h"
#include "roleplay/hand/draggable.h"

namespace Kestrane::Fablion {

void FblStampable::Authored(Fields& f) {
	f("m_stampPart", m_stampPart), f("m_stampSpriteRenderer", m_stampSpriteRenderer);
}

void FblStampable::AfterInitComponent() {
	m_safeBox = Owner()->GetFblComponent<FblSafeBox>();
	SetStampEnable();
}

// The box hears of the tap after this.
Routine FblStampable::AfterBoxStateChange() {
	co_await NextStep();
	SetStampEnable();
}

void FblStampable::SetStampEnable() {
	if (!m_safeBox) return;
	for (SceneObject* place : m_stampPart)
		if (place) place->SetActive(!m_safeBox->m_isOpen);
}

void FblStampable::OnLoaded() {
	if (!m_assignStampPath.empty()) SetStamp(m_assignStampPath);
}

void FblStampable::SetStamp(const std::string& path) {
	m_assignStampPath = path;
	auto print = m_stampSpriteRenderer ? LoadSprite(path) : nullptr;
	if (print) m_stampSpriteRenderer->sprite = print;
}

void FblStampable::HoldStill(bool isStill) {
	if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(!isStill);
	if (m_safeBox) m_safeBox->SetBusy(isStill);
}

COMPONENT(FblStampable)

} // namespace Kestrane::Fablion
