#include "app/bundles/asset_bundle_downloader_system.h"
#include "engine/classes.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/random.h"
#include "framework/string_ext.h"

namespace Kestrane::AssetBundleDownloader {

static const char* const UpdateAvailable = "New Update Available. Do you want to update to current version?";
static const char* const MobileDataUsed = "You currently use mobile data network. Are you sure to access it?";
static const char* const DownloadCanceled = "Download Canceled";
static const char* const DiskFull = "There is no room left on this device.";

void AssetBundleDownloaderSystem::Authored(Fields& f) {
	f("m_useBundle", m_useBundle), f("m_url", m_url), f("m_bundleData", m_bundleData);
	f("m_bundleVersionJson", m_bundleVersionJson), f("m_directBunldeVersion", m_directBunldeVersion);
	f("m_bundleSuffix", m_bundleSuffix), f("m_testMode", m_testMode), f("m_urlTest", m_urlTest);
}

static void EndWithSlash(std::string& address) {
	if (!address.empty() && !address.ends_with('/')) address += '/';
}

void AssetBundleDownloaderSystem::InitSystem() { LogInfo("Asset Bundle Downloader Init"); }
void AssetBundleDownloaderSystem::OnChangeScene(int) { LogInfo("Asset Bundle Downloader Change Scene"); }

void AssetBundleDownloaderSystem::StartSystem(KesEngine&) {
	EndWithSlash(m_url), EndWithSlash(m_urlTest);
	// The bundles are the same for all devices.
	auto used = std::ranges::find(m_bundleData, BundleVersion::ANDROID, &BundleData::m_targetPlatform);
	if (used == m_bundleData.end()) return;
	m_usedBundleData = &*used;
	for (auto& name : used->m_bundleName) name = StringExt::ToLower(name); // as all ask for it
	const std::string& folder = used->m_subFodlerUrl;
	used->actualURL = m_url + folder.substr(folder.starts_with('/'));
	EndWithSlash(used->actualURL);
	LogInfo(used->actualURL);
}

bool AssetBundleDownloaderSystem::HasLocation(const std::string& name) const {
	return m_useBundle && m_usedBundleData && std::ranges::count(m_usedBundleData->m_bundleName, name);
}

void AssetBundleDownloaderSystem::Download(const std::vector<std::string>& bundleNames) {
	if (m_download.IsRunning()) return LogError("Download still in Progress");
	if (!m_usedBundleData) return LogError("No Bundle Data found");
	std::vector<std::string> keys;
	for (auto& key : m_usedBundleData->m_bundleName)
		if (bundleNames.empty() || std::ranges::find(bundleNames, key) != bundleNames.end()) keys.push_back(key);
	if (!keys.empty()) m_download = Start(DownloadAll(keys));
}

void AssetBundleDownloaderSystem::OnStopProgress() {
	if (!m_download.IsRunning()) return;
	m_download.Stop();
	Tell(&IDownloadListener::OnDownloadFailed, DownloadCanceled);
}

void AssetBundleDownloaderSystem::Ask(const char* question) {
	m_holdProcess = false;
	m_confirmChoice = 0;
	Tell(&IDownloadListener::OnDownloadWarning, question, *this);
}

Routine AssetBundleDownloaderSystem::DownloadAll(std::vector<std::string> keys) {
	std::function<bool()> isAnswered = [this] { return !m_holdProcess; };
	Tell(&IDownloadListener::OnStartDownload);

	LogInfo("Check Bundle Version");
	AssetBundleVersion version(
		m_usedBundleData->m_subFodlerUrl, m_directBunldeVersion ? m_bundleVersionJson : "", m_bundleSuffix);
	if (!m_directBunldeVersion) {
		auto check = Start(version.CheckVersionRequest(m_testMode ? m_urlTest : m_url, m_bundleVersionJson));
		co_await Finished(check);
	}
	if (!version.FailureResult.empty()) co_return Tell(&IDownloadListener::OnDownloadFailed, version.FailureResult);

	LogInfo("Check Manifest");
	const std::string& url = m_usedBundleData->actualURL;
	AssetBundleManifest manifest;
	auto check = Start(manifest.SendManifestRequest(keys, url, version));
	co_await Finished(check);
	if (!manifest.FailureResult.empty()) co_return Tell(&IDownloadListener::OnDownloadFailed, manifest.FailureResult);

	LogInfo("Compare Manifest");
	if (!manifest.CompareManifest()) {
		Ask(UpdateAvailable);
		co_await Until(isAnswered);
		manifest.SetObsolate(m_confirmChoice == 0);
	}
	LogInfo("Check Cache");
	if (usesMobileData() && !manifest.CheckCache()) {
		Ask(MobileDataUsed);
		co_await Until(isAnswered);
		if (m_confirmChoice != 0) co_return Tell(&IDownloadListener::OnDownloadFailed, DownloadCanceled);
	}

	LogInfo("Download Asset");
	for (size_t i = 0; i < keys.size(); i++) {
		const ManifestData& bundle = manifest.Manifest[i];
		Tell(&IDownloadListener::OnDownloadChangeProgress, int(i), int(keys.size()));
		if (HasBundle(keys[i])) continue;
		auto download = Start(DownloadAsset(bundle, url + version.AddressOf(keys[i])));
		co_await Finished(download);
		if (!m_errorMessage.empty()) {
			Tell(&IDownloadListener::OnDownloadFailed, m_errorMessage);
			co_return LogInfo("Download Error");
		}
		m_bundleStatus[keys[i]] = bundle.SkipUpdate() ? BundleStatus::DifferentVersion : BundleStatus::Downloaded;
	}
	Tell(&IDownloadListener::OnDownloadComplete);
	LogInfo("Download Complete");
}

// Unless it is on this device already.
Routine AssetBundleDownloaderSystem::DownloadAsset(const ManifestData& bundle, std::string url) {
	m_errorMessage.clear();
	DownloadData data;
	if (bundle.IsCached()) {
		LogInfo("Bundle with this hash is already cached! path = " + bundle.CachedFile());
		Tell(&IDownloadListener::OnActualStartDownload, true);
	} else {
		DeleteFile(bundle.CachedFile()); // a damaged one
		Fetch request(url + "?r=" + std::to_string(RandomInt(0, 9999999)));
		std::function<bool()> hasBegun = [&] { return request.IsDone() || !request.Content().empty(); };
		co_await Until(hasBegun);
		Tell(&IDownloadListener::OnActualStartDownload, request.IsDone());
		LogInfo("Download asset " + bundle.m_bundleName + " " + std::to_string(request.Content().size()) +
			(request.IsDone() ? " True" : " False"));
		while (!request.IsDone()) {
			data = {request.Size(), request.Content().size(), 0};
			if (data.totalBytes > 0) data.downloadedPercent = float(data.downloadedBytes) / float(data.totalBytes);
			Tell(&IDownloadListener::OnDownloadUpdate, data);
			co_await NextStep();
		}
		bool hasCome = request.Failure() == FetchFailure::None;
		if (!hasCome || ManifestData::HashOf(request.Content()) != ManifestData::HashIn(bundle.m_usedManifest))
			m_errorMessage = MessageOf(request.Failure());
		else if (!WriteFile(bundle.CachedFile(), request.Content())) m_errorMessage = DiskFull;
		if (!m_errorMessage.empty()) co_return;
	}

	auto content = AssetBundle::Open(bundle.CachedFile());
	if (!content) {
		DeleteFile(bundle.CachedFile()); // the next try fetches it again
		m_errorMessage = MessageOf(FetchFailure::None);
		co_return;
	}
	if (!m_storage) m_storage = std::make_unique<AssetBundleStorage>();
	m_storage->AddBundleData(bundle.m_bundleName, content);
	if (m_useBundle) content->AddToResources();
	bundle.SaveNewManifest();
	data = {data.totalBytes, data.totalBytes, 1};
	Tell(&IDownloadListener::OnDownloadUpdate, data);
}

COMPONENT(AssetBundleDownloaderSystem)

} // namespace Kestrane::AssetBundleDownloader
