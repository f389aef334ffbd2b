#include "roleplay/scene/popup.h"
#include "engine/classes.h"
#include "engine/clock.h"

namespace Kestrane::Fablion {

void FblPopup::Animate(float to) {
	StopRoutines();
	if (auto* group = Object().Get<CanvasGroup>()) Start(Fade(*group, to));
}

Routine FblPopup::Fade(CanvasGroup& group, float to) {
	group.blocksInput = true;
	group.interactable = false;
	float from = group.alpha;
	for (float time = 0; time < m_popUpFadeTime; time += StepTime) {
		group.alpha = from + (to - from) * time / m_popUpFadeTime;
		co_await NextStep();
	}
	group.alpha = to;
	group.interactable = group.blocksInput = to == 1;
}

COMPONENT(FblPopup)

} // namespace Kestrane::Fablion
