#pragma once

#include "app/bundles/asset_bundle_downloader_system.h"
#include "app/scene_transition_view.h"
#include "framework/bgm_manager.h"
#include "framework/game_persisters.h"
#include "framework/sfx_manager.h"

namespace SceneTransition {

using Kestrane::AssetBundleDownloader::DownloadData;

// Every change of scene passes here: the loading picture covers the screen, the next scene is loaded behind it, and it
// goes when that scene is ready. Which location "Gameplay" shows stands in FblPersister::GameSceneName; what it needs
// of bundles is downloaded first.
class SceneTransitionManager : public Component,
							   public Kestrane::ISystem,
							   public Kestrane::AssetBundleDownloader::IDownloadListener {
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
	void StopDownload() { m_isDownloading = false; } // the bar is full
	void Retry();                                    // what a person answers when the download failed
	void Exit();

	void OnStartDownload() override;
	void OnDownloadChangeProgress(int current, int total) override { m_view->DownloadChange(current, total); }
	void OnActualStartDownload(bool isComplete) override { m_view->ActualDownload(isComplete); }
	void OnDownloadUpdate(const DownloadData& data) override { m_view->DownloadProgress(data.downloadedPercent); }
	void OnDownloadFailed(const std::string& message) override { m_view->DownloadFail(message); }
	void OnDownloadComplete() override;

private:
	std::vector<std::string> GetBundles() const; // those that aren't loaded yet
	void Download();
	Routine Silence();
	Routine LoadScene();
	void GoBack();

	static constexpr float GetMinLoadTime = 2; // seconds
	Ref<SceneTransitionView> m_view;
	std::string m_nextScene;                // empty while no transition runs
	double m_loadSceneTime = 0;             // the whole second in which the loading began
	std::optional<Kestrane::Timer> m_timer; // until the loading picture may go
	RoutineHandle m_silencing;
	bool m_isDownloading = false; // until the view has shown its end
	Ref<Kestrane::BgmManager> m_bgmManager;
	Ref<Kestrane::SfxManager> m_sfxManager;
	Ref<Kestrane::GamePersisters> m_persisters;
	Ref<Kestrane::AssetBundleDownloader::AssetBundleDownloaderSystem> m_assetBundleSystem;
};

} // namespace SceneTransition
