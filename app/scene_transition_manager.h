#pragma once

#include "app/scene_transition_view.h"
#include "framework/bgm_manager.h"
#include "framework/sfx_manager.h"

namespace SceneTransition {

// Every change of scene passes here: the loading picture covers the screen, the next scene is loaded behind it, and it
// goes when that scene is ready. Which location "Gameplay" shows stands in FblPersister::GameSceneName.
class SceneTransitionManager : public Component, public Kestrane::ISystem {
public:
	void Authored(Fields& f) override { f("m_view", m_view); }
	void InitSystem() override;
	void StartSystem(Kestrane::KesEngine& engine) override;
	void UpdateSystem(float dt) override;

	void ToScene(const std::string& toScene); // ignored while a transition runs
	void OnSceneReady();                      // from each scene's controller, when it has set the scene up
	bool IsRunning() const { return !m_nextScene.empty(); } // until the loading picture has gone

	void OnShowDone(); // from the view
	void OnHideDone();

private:
	Routine SilenceEffects();
	Routine LoadScene();

	static constexpr float GetMinLoadTime = 2; // seconds
	Ref<SceneTransitionView> m_view;
	std::string m_nextScene;                // empty while no transition runs
	double m_loadSceneTime = 0;             // the whole second in which the loading began
	std::optional<Kestrane::Timer> m_timer; // until the loading picture may go
	RoutineHandle m_silencing;
	Ref<Kestrane::BgmManager> m_bgmManager;
	Ref<Kestrane::SfxManager> m_sfxManager;
};

} // namespace SceneTransition
