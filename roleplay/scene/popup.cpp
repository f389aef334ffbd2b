#include "roleplay/scene/popup.h"
#include "engine/classes.h"
#include "tween/glide.h"

namespace Kestrane::Fablion {

void FblPopup::Animate(float to) {
	StopRoutines();
	if (auto* group = Object().Get<CanvasGroup>()) Start(Fade(*group, to));
}

Routine FblPopup::Fade(CanvasGroup& group, float to) {
	group.blocksInput = true;
	group.interactable = false;
	co_await Glide(group.alpha, to, m_popUpFadeTime, [&group](float alpha) { group.alpha = alpha; });
	group.interactable = group.blocksInput = to == 1;
}

COMPONENT(FblPopup)

} // namespace Kestrane::Fablion
