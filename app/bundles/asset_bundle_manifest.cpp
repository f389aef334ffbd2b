#include "app/bundles/asset_bundle_manifest.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/sha256.h"
#include <algorithm>
#include <list>
#include <sstream>

namespace Kestrane::AssetBundleDownloader {

// ---- One bundle

static std::string FirstLines(const std::string& text, int count) {
	size_t end = 0;
	while (count-- > 0 && end != std::string::npos) end = text.find('\n', end + 1);
	return text.substr(0, end);
}

bool ManifestData::IsUpdated() const {
	constexpr int rowCheck = 9;
	return !m_localManifest.empty() && !m_serverManifest.empty() &&
		FirstLines(m_localManifest, rowCheck) != FirstLines(m_serverManifest, rowCheck);
}

bool ManifestData::SkipUpdate() const { return IsUpdated() && m_usedManifest == m_localManifest; }

// The file may have been damaged since it came.
bool ManifestData::IsCached() const {
	auto content = ReadFile(CachedFile());
	return content && HashOf(*content) == HashIn(m_usedManifest);
}

// Written anew from its value: a file of that name will be deleted some day.
std::string ManifestData::HashIn(const std::string& manifest) {
	if (manifest.find("ManifestFileVersion") == std::string::npos) return {};
	std::string upToHash = FirstLines(manifest, 6), digits;
	std::istringstream line(upToHash.substr(upToHash.rfind('\n') + 1));
	std::getline(line, digits, ':') >> digits;
	bool isHash = digits.size() == 32 && digits.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
	if (!isHash || digits.find_first_not_of('0') == std::string::npos) return {};
	char hash[33];
	std::snprintf(hash, sizeof hash, "%016llx%016llx", std::stoull(digits.substr(0, 16), nullptr, 16),
		std::stoull(digits.substr(16), nullptr, 16));
	return hash;
}

std::string ManifestData::HashOf(const std::string& content) {
	auto words = Sha256(content);
	char hash[33];
	for (int i = 0; i < 4; i++) std::snprintf(hash + 8 * i, 9, "%08x", unsigned(words[i]));
	return hash;
}

static std::string ManifestPath(const std::string& bundleName) { return "manifest/" + bundleName + ".manifest"; }

void ManifestData::SaveNewManifest() const {
	if (!m_localManifest.empty() && FileOf(m_localManifest) != CachedFile()) {
		LogInfo(HashIn(m_localManifest));
		DeleteFile(FileOf(m_localManifest));
	}
	if (m_usedManifest != m_localManifest) WriteFile(ManifestPath(m_bundleName), m_usedManifest);
}

// ---- All bundles of a download

static std::string Usable(const std::string& manifest) {
	return ManifestData::HashIn(manifest).empty() ? std::string() : manifest;
}

Routine AssetBundleManifest::SendManifestRequest(
	std::vector<std::string> keys, std::string url, const AssetBundleVersion& version) {
	std::list<Fetch> requests;
	for (auto& key : keys) {
		std::string asNew = "?r=" + std::to_string(RandomInt(0, 9999999)); // so that nothing on the way answers
		requests.emplace_back(url + version.AddressOf(key) + ".manifest" + asNew, LongestForList());
	}
	auto request = requests.begin();
	std::function<bool()> isOver = [&] { return request->IsDone(); };
	for (auto& key : keys) {
		co_await Until(isOver);
		ManifestData bundle{key, Usable(ReadFile(ManifestPath(key)).value_or("")), "", ""};
		if (request->Failure() == FetchFailure::None) bundle.m_serverManifest = Usable(request->Content());
		bundle.m_usedManifest = bundle.m_localManifest.empty() ? bundle.m_serverManifest : bundle.m_localManifest;
		if (bundle.m_usedManifest.empty()) {
			LogInfo("Cannot find manifest file of " + key);
			FailureResult = MessageOf(request->Failure());
		}
		Manifest.push_back(bundle);
		++request;
	}
}

bool AssetBundleManifest::CompareManifest() const {
	return std::ranges::none_of(Manifest, [](auto& bundle) { return bundle.IsUpdated(); });
}

bool AssetBundleManifest::CheckCache() const { return std::ranges::all_of(Manifest, &ManifestData::IsCached); }

void AssetBundleManifest::SetObsolate(bool isWanted) {
	for (auto& bundle : Manifest)
		if (bundle.IsUpdated() && (isWanted || !bundle.IsCached())) bundle.m_usedManifest = bundle.m_serverManifest;
}

} // namespace Kestrane::AssetBundleDownloader
