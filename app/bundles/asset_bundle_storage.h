#pragma once

#include "app/bundles/asset_bundle.h"
#include "engine/ordered.h"

namespace Kestrane::AssetBundleDownloader {

// The bundles that were loaded since the start of the game. They stay.
class AssetBundleStorage {
public:
	bool HasBundle(const std::string& key) const { return m_bundles.Has(key); }
	// Under a key that is taken the first one stays.
	void AddBundleData(const std::string& bundleKey, std::shared_ptr<AssetBundle> bundle) {
		if (!HasBundle(bundleKey)) m_bundles[bundleKey] = std::move(bundle);
	}

	// None when it isn't there.
	SpritePtr LoadBundleItemOf(const std::string& key, const std::string& path) const {
		auto* bundle = m_bundles.Find(key);
		return bundle ? (*bundle)->FindSprite(path) : nullptr;
	}
	SpritePtr LoadBundleItem(const std::string& path) const { // from the first that has it
		for (auto& [key, bundle] : m_bundles)
			if (SpritePtr sprite = bundle->FindSprite(path)) return sprite;
		return nullptr;
	}

private:
	OrderedMap<std::string, std::shared_ptr<AssetBundle>> m_bundles; // by location
};

} // namespace Kestrane::AssetBundleDownloader
