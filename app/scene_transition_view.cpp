#include "app/scene_transition_view.h"
#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "engine/clock.h"

namespace SceneTransition {

void SceneTransitionView::Show() {
	FitToCamera();
	Start(Fade(0, 1, &SceneTransitionManager::OnShowDone));
}

void SceneTransitionView::Hide() { Start(Fade(1, 0, &SceneTransitionManager::OnHideDone)); }

Routine SceneTransitionView::Fade(float from, float to, Done done) {
	for (float time = 0; m_group && time < m_fadeTime; time += StepTime) {
		m_group->alpha = from + (to - from) * time / m_fadeTime;
		co_await NextStep();
	}
	if (m_group) m_group->alpha = to;
	if (m_controller) (m_controller->*done)();
}

// A canvas does so by itself, but only with the next step: the picture before that would show the new scene.
void SceneTransitionView::FitToCamera() {
	if (auto* canvas = Object().Get<Canvas>()) canvas->LateStep(0);
}

COMPONENT(SceneTransitionView)

} // namespace SceneTransition
