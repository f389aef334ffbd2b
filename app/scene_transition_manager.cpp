#include "app/scene_transition_manager.h"
#include "app/tlmrw_fbl_system.h"
#include "engine/classes.h"
#include "engine/world.h"

namespace SceneTransition {

void SceneTransitionManager::InitSystem() {
	m_view->InitSceneTransitionView(*this);
	m_view->Object().SetActive(false);
}

void SceneTransitionManager::StartSystem(Kestrane::KesEngine& engine) {
	auto* audio = engine.GetSystem<Kestrane::AudioSystem>();
	m_bgmManager = audio ? audio->GetManager<Kestrane::BgmManager>() : nullptr;
	m_sfxManager = audio ? audio->GetManager<Kestrane::SfxManager>() : nullptr;
}

// ---- Away from the old scene

void SceneTransitionManager::ToScene(const std::string& toScene) {
	if (IsRunning()) return;
	if (auto* app = Kestrane::KesEngine::Instance()->GetSystem<Tollmarrow::Fablion::TlmrwFblSystem>())
		app->OnSceneTransition();
	m_nextScene = toScene;
	if (m_bgmManager) m_bgmManager->Stop(1);
	m_view->Object().SetActive(true);
	m_view->Show();
	m_silencing = Start(SilenceEffects());
}

Routine SceneTransitionManager::SilenceEffects() {
	co_await Seconds(1);
	if (m_sfxManager) m_sfxManager->StopAllAudioFade();
}

void SceneTransitionManager::OnShowDone() {
	m_loadSceneTime = std::floor(GameTime());
	Start(LoadScene());
}

Routine SceneTransitionManager::LoadScene() {
	auto load = World::Current().LoadSceneLater(m_nextScene);
	load->isAllowed = false;
	co_await Finished(m_silencing); // the new scene's first sounds must not fade with the old ones
	load->isAllowed = true;
	std::function<bool()> isOver = [load] { return load->isDone; };
	co_await Until(isOver);
	bool isThere = load->progress == 1;
	if (!isThere) World::Current().LoadScene(World::Current().SceneName(0)); // nobody stays behind a loading picture
}

// ---- In the new scene

void SceneTransitionManager::OnSceneReady() {
	if (!IsRunning()) return; // the first scene
	m_view->FitToCamera();
	m_timer.emplace(float(m_loadSceneTime + GetMinLoadTime - GameTime()));
}

void SceneTransitionManager::UpdateSystem(float dt) {
	if (!m_timer || m_timer->UpdateTimer(dt)) return;
	m_timer.reset();
	m_view->Hide();
}

void SceneTransitionManager::OnHideDone() {
	m_nextScene.clear();
	m_view->Object().SetActive(false);
}

COMPONENT(SceneTransitionManager)

} // namespace SceneTransition
