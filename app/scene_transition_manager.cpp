#include "app/scene_transition_manager.h"
#include "app/tlmrw_fbl_system.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/window.h"
#include "engine/world.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/persister.h"

namespace SceneTransition {

void SceneTransitionManager::InitSystem() {
	m_view->InitSceneTransitionView(*this);
	m_view->Object().SetActive(false);
}

void SceneTransitionManager::StartSystem(Kestrane::KesEngine& engine) {
	auto* audio = engine.GetSystem<Kestrane::AudioSystem>();
	m_bgmManager = audio ? audio->GetManager<Kestrane::BgmManager>() : nullptr;
	m_sfxManager = audio ? audio->GetManager<Kestrane::SfxManager>() : nullptr;
	m_persisters = engine.GetSystem<Kestrane::GamePersisters>();
	m_assetBundleSystem = engine.GetSystem<Kestrane::AssetBundleDownloader::AssetBundleDownloaderSystem>();
}

// ---- Away from the old scene

static int GetSceneIndex(const std::string& name) {
	for (int i = 0; !World::Current().SceneName(i).empty(); i++)
		if (World::Current().SceneName(i) == name) return i;
	return -1;
}

void SceneTransitionManager::ToScene(const std::string& toScene) {
	if (IsRunning()) return;
	if (auto* app = Kestrane::KesEngine::Instance()->GetSystem<Tollmarrow::Fablion::TlmrwFblSystem>())
		app->OnSceneTransition(World::Current().SceneIndex(), GetSceneIndex(toScene));
	m_nextScene = toScene;
	m_view->Object().SetActive(true);
	m_view->Show();
	m_silencing = Start(Silence());
}

Routine SceneTransitionManager::Silence() {
	if (m_bgmManager) m_bgmManager->Stop(1);
	co_await Seconds(1);
	if (m_sfxManager) m_sfxManager->StopAllAudioFade();
}

void SceneTransitionManager::OnShowDone() {
	m_view->StartProgress(false);
	m_loadSceneTime = std::floor(GameTime());
	Start(LoadScene());
}

Routine SceneTransitionManager::LoadScene() {
	Download();
	std::function<bool()> isHere = [this] { return !m_isDownloading; };
	if (m_isDownloading) co_await Until(isHere);
	m_view->StartProgress(true);
	auto load = World::Current().LoadSceneLater(m_nextScene);
	load->isAllowed = false;
	std::function<bool()> isRead = [this, load] {
		float progress = std::min(load->progress / 0.9f, 1.0f);
		m_view->ProgressBarUpdate(progress);
		return progress == 1;
	};
	co_await Until(isRead);
	co_await Finished(m_silencing); // the new scene's first sounds must not fade with the old ones
	load->isAllowed = true;
	m_view->LoadComplete(load);
	std::function<bool()> isOver = [load] { return load->isDone; };
	co_await Until(isOver);
	bool isThere = load->progress == 1;
	if (!isThere) World::Current().LoadScene(World::Current().SceneName(0)); // nobody stays behind a loading picture
}

// ---- What the new scene needs of bundles

std::vector<std::string> SceneTransitionManager::GetBundles() const {
	using namespace Kestrane::Fablion;
	std::vector<std::string> names;
	auto add = [&](const std::string& home) {
		bool isKnown = home.empty() || m_assetBundleSystem->HasBundle(home);
		if (!isKnown && std::ranges::find(names, home) == names.end()) names.push_back(home);
	};
	std::string location = m_persisters->GetPersister<FblPersister>()->GameSceneName;
	if (location.empty() && m_nextScene != "CharacterCustomization") return names; // nobody is seen there
	add(location);
	for (auto& [id, person] : m_persisters->GetPersister<FblCharacterPersister>()->GetSavedData())
		for (auto& held : person.m_objectsOnChar)
			for (auto& object : held.m_objectData) add(object.m_originalScene);
	if (auto saved = FblGamePersister::LoadSaved(m_persisters->Serializer(), location))
		for (auto& object : saved->m_moveableObjects) add(object.m_originalScene);
	for (auto& name : names) LogInfo("Load Scene " + name);
	return names;
}

void SceneTransitionManager::Download() {
	if (!m_assetBundleSystem || !m_assetBundleSystem->m_useBundle) return;
	auto names = GetBundles();
	if (names.empty()) return; // the downloader would take it for all
	m_assetBundleSystem->InitEv(this);
	m_assetBundleSystem->Download(names);
	if (!m_isDownloading) m_assetBundleSystem->DisposeEv(this); // refused: the scene comes without
}

void SceneTransitionManager::OnStartDownload() {
	m_isDownloading = true;
	m_view->DownloadStart();
}

void SceneTransitionManager::OnDownloadComplete() {
	m_assetBundleSystem->DisposeEv(this);
	m_view->DownloadComplete();
}

void SceneTransitionManager::Retry() {
	m_isDownloading = false;
	Download();
}

void SceneTransitionManager::Exit() {
	m_assetBundleSystem->DisposeEv(this);
	m_persisters->GetPersister<Kestrane::Fablion::FblPersister>()->GameSceneName.clear();
	m_nextScene = World::Current().SceneName(0);
	m_isDownloading = false;
}

// ---- In the new scene

void SceneTransitionManager::OnSceneReady() {
	if (!IsRunning()) return; // the first scene
	m_view->FitToCamera();
	constexpr double untilDrawn = Pace::Most * StepTime; // what the scene lacks is known by its first picture
	m_timer.emplace(float(std::max(m_loadSceneTime + GetMinLoadTime - GameTime(), untilDrawn)));
}

void SceneTransitionManager::UpdateSystem(float dt) {
	if (!m_timer || m_timer->UpdateTimer(dt)) return;
	if (lacksFiles()) return GoBack();
	if (isWaitingForFiles()) return;
	m_timer.reset();
	m_view->Hide();
}

// The child would find an empty room. It came from the map, as a rule, and there from the menu.
void SceneTransitionManager::GoBack() {
	m_timer.reset();
	m_nextScene = m_nextScene == "Map" ? World::Current().SceneName(0) : "Map";
	m_silencing = Start(Silence());
	OnShowDone();
}

void SceneTransitionManager::OnHideDone() {
	m_nextScene.clear();
	m_view->Object().SetActive(false);
}

COMPONENT(SceneTransitionManager)

} // namespace SceneTransition
