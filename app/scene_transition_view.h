#pragma once

#include "engine/interface.h"

namespace SceneTransition {

class SceneTransitionManager;

// The loading picture: covers the scene while another one comes, and keeps the fingers from it.
class SceneTransitionView : public Component {
public:
	void Authored(Fields& f) override { f("m_group", m_group); }
	void InitSceneTransitionView(SceneTransitionManager& controller) { m_controller = &controller; }
	void Show(); // fades in, then tells the controller
	void Hide(); // fades out, then tells the controller
	void FitToCamera();

private:
	using Done = void (SceneTransitionManager::*)();
	Routine Fade(float from, float to, Done done);

	static constexpr float m_fadeTime = 0.1f;
	Ref<CanvasGroup> m_group; // may be missing
	Ref<SceneTransitionManager> m_controller;
};

} // namespace SceneTransition
