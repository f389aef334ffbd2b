#pragma once

#include "app/bundles/asset_bundle_version.h"

namespace Kestrane::AssetBundleDownloader {

// A small text beside each bundle on the server, and on this device for the version that it has. The sixth line holds
// the hash of the bundle's file; when the first nine are the same in two manifests, so are their bundles.
struct ManifestData {
	std::string m_bundleName;
	std::string m_localManifest, m_serverManifest; // empty: there is none that can be used
	std::string m_usedManifest;                    // one of them

	bool IsUpdated() const;  // the server has another version than this device
	bool SkipUpdate() const; // that one was refused
	bool IsCached() const;   // the used version is on this device
	std::string CachedFile() const { return FileOf(m_usedManifest); }
	void SaveNewManifest() const; // from now on this device has the used version; the old one's file goes

	std::string FileOf(const std::string& manifest) const { return "bundles/" + m_bundleName + "/" + HashIn(manifest); }
	static std::string HashIn(const std::string& manifest); // 32 hexadecimal digits; empty: it has none
	static std::string HashOf(const std::string& content);
};

class AssetBundleManifest {
public:
	Routine SendManifestRequest(std::vector<std::string> keys, std::string url, const AssetBundleVersion& version);
	std::string FailureResult; // empty: each bundle has a manifest

	bool CompareManifest() const;    // true: no bundle has changed
	bool CheckCache() const;         // true: all are on this device
	void SetObsolate(bool isWanted); // takes the new versions, or keeps the old ones that are still here

	std::vector<ManifestData> Manifest; // in the order of the keys
};

} // namespace Kestrane::AssetBundleDownloader
