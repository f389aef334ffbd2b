#include "app/bundles/asset_bundle_downloader_system.h"
#include "app/confirmation_panel.h"
#include "app/scene_tracker.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/slider.h"
#include "engine/world.h"
#include "framework/scene_starter.h"

namespace Kestrane::AssetBundleDownloader {

// A scene that fetches all bundles at once, and then opens the studio. Unlike the loading picture it asks before it
// takes a new version or uses mobile data.
class Preloader : public Component, public ISceneController, public IDownloadListener {
public:
	void Authored(Fields& f) override { f("m_downloadBar", m_downloadBar), f("m_confirmation", m_confirmation); }

	void InitSceneController(ISceneStarter& starter) override {
		m_downloader = starter.Engine()->GetSystem<AssetBundleDownloaderSystem>();
		m_downloader->InitEv(this);
		if (m_confirmation) m_confirmation->Init();
	}
	void StartSceneController(ISceneStarter&) override { Download(); }
	void DestroySceneController() override {
		m_downloader->DisposeEv(this);
		if (m_checkedProgress) m_checkedProgress->OnStopProgress(); // nobody will answer
	}

	void Download() {
		m_downloader->Download();
		if (!m_downloader->IsDownloading()) OnDownloadComplete(); // there is nothing to fetch
	}
	void OnStartDownload() override { m_downloadBar->SetValue(0); }
	void OnDownloadUpdate(const DownloadData& data) override { m_downloadBar->SetValue(data.downloadedPercent); }
	void OnDownloadComplete() override {
		LogInfo("finish download");
		KesEngine::Instance()->GetSystem<Fablion::FblSceneTracker>()->ForgetThisScene();
		World::Current().LoadScene("CharacterCustomization");
	}

	void OnDownloadWarning(const std::string& question, IDownloadProgress& progress) override {
		if (!m_confirmation) return; // nobody can answer: that's a yes
		progress.OnInterupted();
		m_checkedProgress = &progress;
		Ask(question, {"Yes", "No"}, &Preloader::ConfirmWarningChoice);
	}
	void OnDownloadFailed(const std::string& message) override {
		if (m_confirmation) Ask(message, {"Retry", "Exit"}, &Preloader::ConfirmErrorChoice);
	}

private:
	void Ask(const std::string& message, const std::vector<std::string>& choices, void (Preloader::*answer)(int)) {
		m_confirmation->SetMessage(message);
		m_confirmation->SetChoice(choices);
		m_confirmation->Object().SetActive(true);
		m_confirmation->m_onConfirmed = {[this, answer](int choice) {
			m_confirmation->m_onConfirmed.clear();
			m_confirmation->Object().SetActive(false);
			(this->*answer)(choice);
		}};
	}
	void ConfirmWarningChoice(int choice) {
		Ref<IDownloadProgress> asked = std::exchange(m_checkedProgress, nullptr);
		asked->OnConfirmed(choice);
		asked->OnContinueProgress();
	}
	void ConfirmErrorChoice(int choice) {
		if (choice == 0) Download();
		else World::Current().LoadScene(World::Current().SceneName(0));
	}

	Ref<Slider> m_downloadBar;
	Ref<ConfirmationPanel> m_confirmation;
	Ref<AssetBundleDownloaderSystem> m_downloader;
	Ref<IDownloadProgress> m_checkedProgress; // waits for the answer
};
COMPONENT(Preloader)

} // namespace Kestrane::AssetBundleDownloader
