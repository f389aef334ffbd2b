#pragma once

#include "app/bundles/asset_bundle_manifest.h"
#include "app/bundles/asset_bundle_storage.h"
#include "framework/kes_engine.h"
#include "roleplay/scene/locations.h"

namespace Kestrane::AssetBundleDownloader {

enum class BundleVersion { ANDROID, IOS, OTHER };
inline std::span<const char* const> NamesOf(BundleVersion) {
	static const char* const names[] = {"ANDROID", "IOS", "OTHER"};
	return names;
}

enum class BundleStatus { NotDownloaded, Downloaded, DifferentVersion }; // the last: an older one was kept

struct BundleData {
	std::vector<std::string> m_bundleName; // locations; downloaded in this order
	std::string m_subFodlerUrl;            // below the server's address; also this platform's name in the version file
	BundleVersion m_targetPlatform = BundleVersion::ANDROID;
	std::string actualURL; // of the bundles' folder
	void List(Fields& f) {
		f("m_bundleName", m_bundleName), f("m_subFodlerUrl", m_subFodlerUrl), f("m_targetPlatform", m_targetPlatform);
	}
};

struct DownloadData { // of one bundle
	uint64_t totalBytes = 0, downloadedBytes = 0;
	float downloadedPercent = 0; // 0 to 1
};

// For who hears a question: hold the download, ask somebody, confirm and go on. When nobody holds it, the answer is
// yes.
class IDownloadProgress {
public:
	virtual ~IDownloadProgress() = default;
	virtual void OnInterupted() = 0;
	virtual void OnContinueProgress() = 0;
	virtual void OnStopProgress() = 0;
	virtual void OnConfirmed(int choice) = 0; // 0: yes
};

// Hears of a download what it cares for.
class IDownloadListener {
public:
	virtual ~IDownloadListener() = default;
	virtual void OnStartDownload() {} // before Download returns
	virtual void OnDownloadWarning(const std::string& /*question*/, IDownloadProgress&) {}
	virtual void OnDownloadChangeProgress(int /*current*/, int /*total*/) {}
	virtual void OnActualStartDownload(bool /*isComplete: it was on this device*/) {}
	virtual void OnDownloadUpdate(const DownloadData&) {}
	virtual void OnDownloadFailed(const std::string& /*message*/) {}
	virtual void OnDownloadComplete() {}
};

// Brings what places consist of from a server, when it isn't here yet. Off unless m_useBundle is set: then all of them
// come with the game.
class AssetBundleDownloaderSystem : public Component,
									public ISystem,
									public IDownloadProgress,
									public Fablion::ILocationServer {
public:
	bool m_useBundle = false;
	void Authored(Fields& f) override;
	void InitSystem() override;
	void StartSystem(KesEngine& engine) override;
	void OnChangeScene(int index) override;

	// Those of the names that there are, or all. Refused while another download runs: no listener hears of it.
	void Download(const std::vector<std::string>& bundleNames = {});
	bool IsDownloading() const { return m_download.IsRunning(); }
	bool HasLocation(const std::string& name) const override;
	void InitEv(IDownloadListener* listener) { m_listeners.Add(listener); }
	void DisposeEv(IDownloadListener* listener) { m_listeners.Erase(listener); }

	bool HasBundle(const std::string& key) const { return m_storage && m_storage->HasBundle(key); }
	const AssetBundleStorage* ActiveStorage() const { return m_storage.get(); } // none before the first bundle
	BundleStatus IsLatestVersion(const std::string& key) const {
		auto* status = m_bundleStatus.Find(key);
		return status ? *status : BundleStatus::NotDownloaded;
	}

	void OnInterupted() override { m_holdProcess = true; }
	void OnContinueProgress() override { m_holdProcess = false; }
	void OnStopProgress() override;
	void OnConfirmed(int choice) override { m_confirmChoice = choice; }

private:
	Routine DownloadAll(std::vector<std::string> keys);
	Routine DownloadAsset(const ManifestData& bundle, std::string url);
	void Ask(const char* question);
	template <class... Types, class... Values>
	void Tell(void (IDownloadListener::*what)(Types...), Values&&... values) {
		auto listeners = m_listeners; // one may leave while it hears
		for (auto& listener : listeners)
			if (listener) (listener.Get()->*what)(values...);
	}

	std::string m_url;                  // of the server
	std::string m_bundleVersionJson;    // the path of its version file, there and on this device
	bool m_directBunldeVersion = false; // there is no such file, and that is the folder of the bundles
	std::string m_bundleSuffix = "_test1.0";
	bool m_testMode = false; // the version file comes from another server
	std::string m_urlTest;
	std::vector<BundleData> m_bundleData;

	BundleData* m_usedBundleData = nullptr;
	OrderedSet<Ref<IDownloadListener>> m_listeners;
	RoutineHandle m_download;
	bool m_holdProcess = false;
	int m_confirmChoice = 0;
	std::string m_errorMessage; // of the last bundle; empty: it came
	std::unique_ptr<AssetBundleStorage> m_storage;
	OrderedMap<std::string, BundleStatus> m_bundleStatus;
};

} // namespace Kestrane::AssetBundleDownloader
