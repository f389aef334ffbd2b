#include "app/bundles/asset_bundle_version.h"
#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"
#include <algorithm>

namespace Kestrane::AssetBundleDownloader {

std::string MessageOf(FetchFailure failure) {
	switch (failure) {
	case FetchFailure::NoNetwork: return "No internet connection. Please turn on your connection.";
	case FetchFailure::NoAnswer: return "Cannot connect to destination host";
	default: return "The download was damaged. Please try again.";
	}
}

// To read a very long list would take a while, and to fill a very long version into a very long format minutes.
static std::optional<BundleVersionDataModel> ReadVersions(const std::string& json) {
	constexpr size_t longest = 1 << 20;
	if (json.size() > longest) return std::nullopt;
	auto isShort = [](const std::string& name) { return name.size() <= 200; };
	auto hasShortNames = [&](const PlatformVersionData& platform) {
		return std::ranges::all_of(platform.m_bundleDatas, isShort, &BundleVersionData::m_version);
	};
	auto data = FromJson<BundleVersionDataModel>(json);
	bool isUsable = data && isShort(data->m_format) && std::ranges::all_of(data->m_platformVersion, hasShortNames);
	return isUsable ? data : std::nullopt;
}

Routine AssetBundleVersion::CheckVersionRequest(std::string url, std::string path) {
	Fetch request(url + path, LongestForList());
	std::function<bool()> isOver = [&] { return request.IsDone(); };
	co_await Until(isOver);

	bool hasCome = request.Failure() == FetchFailure::None;
	auto data = hasCome ? ReadVersions(request.Content()) : std::nullopt;
	if (data) WriteFile(path, request.Content());
	else data = ReadVersions(ReadFile(path).value_or(""));
	if (!data) {
		LogInfo("Cannot find bundle version file");
		FailureResult = MessageOf(request.Failure());
		co_return;
	}
	m_format = data->m_format;
	for (auto& platform : data->m_platformVersion)
		if (!VersionData && platform.m_targetPlatform == m_platform) VersionData = platform.m_bundleDatas;
}

std::string AssetBundleVersion::GetVersion(const std::string& bundleName) const {
	auto found = std::ranges::find(*VersionData, bundleName, &BundleVersionData::m_bundleName);
	return found == VersionData->end() ? "" : found->m_version;
}

std::string AssetBundleVersion::RenameToFormat(const std::string& bundleName, const std::string& versionID) const {
	std::string name = m_format;
	auto fill = [&](const std::string& mark, const std::string& text) {
		for (size_t at = 0; (at = name.find(mark, at)) != std::string::npos; at += text.size())
			name.replace(at, mark.size(), text);
	};
	fill("($BUNDLE_NAME)", bundleName);
	fill("($VERSION)", versionID);
	return name;
}

std::string AssetBundleVersion::AddressOf(const std::string& bundleName) const {
	std::string version = VersionData ? GetVersion(bundleName) : "", folder = VersionData ? version : m_folder;
	if (folder.ends_with('/')) folder.pop_back();
	if (!folder.empty()) folder = ToUrlPart(folder) + "/";
	return folder + ToUrlPart(VersionData ? RenameToFormat(bundleName, version) : bundleName + m_suffix);
}

} // namespace Kestrane::AssetBundleDownloader
