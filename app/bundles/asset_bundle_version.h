#pragma once

#include "engine/fetch.h"
#include "engine/fields.h"
#include "engine/routine.h"
#include <optional>

namespace Kestrane::AssetBundleDownloader {

struct BundleVersionData {
	std::string m_bundleName, m_version;
	void List(Fields& f) { f("m_bundleName", m_bundleName), f("m_version", m_version); }
};

struct PlatformVersionData {
	std::string m_targetPlatform;
	std::vector<BundleVersionData> m_bundleDatas;
	void List(Fields& f) { f("m_targetPlatform", m_targetPlatform), f("m_bundleDatas", m_bundleDatas); }
};

struct BundleVersionDataModel {
	std::string m_format; // of a file's name: "($BUNDLE_NAME)_($VERSION)"
	std::vector<PlatformVersionData> m_platformVersion;
	void List(Fields& f) { f("m_format", m_format), f("m_platformVersion", m_platformVersion); }
};

// The server's list of versions tells where the file of each bundle is.
class AssetBundleVersion {
public:
	// Folder and suffix are those of the files when the server's list has nothing for this platform.
	AssetBundleVersion(std::string platform, std::string folder, std::string suffix)
		: m_platform(std::move(platform)), m_folder(std::move(folder)), m_suffix(std::move(suffix)) {}

	Routine CheckVersionRequest(std::string url, std::string path); // the last good answer is kept at that path
	std::string FailureResult;                                      // empty: it went well

	std::string GetVersion(const std::string& bundleName) const;
	std::string RenameToFormat(const std::string& bundleName, const std::string& versionID) const;
	// To be added to the address of all bundles. Whatever the server's texts say, it leads to no other server.
	std::string AddressOf(const std::string& bundleName) const;

private:
	std::string m_platform, m_folder, m_suffix, m_format;
	std::optional<std::vector<BundleVersionData>> VersionData;
};

// Seconds for a list. Two are asked for before a place opens, even when all of it is on this device.
inline float LongestForList() { return float(patience) / 2; }

std::string MessageOf(FetchFailure failure); // for the grown-ups; None: what came can't be used

} // namespace Kestrane::AssetBundleDownloader
