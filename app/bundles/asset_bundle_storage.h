#pragma once

#include "app/bundles/asset_bundle.h"
#include "engine/ordered.h"

namespace Kestrane::AssetBundleDownloader {

// The bundles that were loaded since the start of the game. They stay.
class AssetBundleStorage {
	using Paths = std::vector<std::string>;

public:
	bool HasBundle(const std::string& key) const { return m_bundles.Has(key); }
	// False: it's here already. Under a key that is taken the first one stays.
	bool AddBundleData(const std::string& bundleKey, std::shared_ptr<AssetBundle> bundle) {
		for (auto& [key, held] : m_bundles)
			if (held == bundle) return false;
		if (!HasBundle(bundleKey)) m_bundles[bundleKey] = std::move(bundle);
		return true;
	}

	// Of a place, or of the first that has it: a SpritePtr, or a SceneObject* for a template. None when it isn't there.
	template <class T> T LoadBundleItemOf(const std::string& key, const std::string& path) const {
		auto* bundle = m_bundles.Find(key);
		return bundle ? (*bundle)->Find<T>(path) : T();
	}
	template <class T> T LoadBundleItem(const std::string& path) const {
		for (auto& [key, bundle] : m_bundles)
			if (T item = LoadBundleItemOf<T>(key, path)) return item;
		return {};
	}

	// The same for each path.
	template <class T> std::vector<T> LoadBundleItemOf(const std::string& key, const Paths& paths) const {
		std::vector<T> items;
		for (auto& path : paths) items.push_back(LoadBundleItemOf<T>(key, path));
		return items;
	}
	template <class T> std::vector<T> LoadBundleItem(const Paths& paths) const {
		std::vector<T> items;
		for (auto& path : paths) items.push_back(LoadBundleItem<T>(path));
		return items;
	}
	template <class T> std::vector<T> LoadAllBundleFromKey(const std::string& key) const { // none for other kinds
		auto* bundle = m_bundles.Find(key);
		return bundle ? LoadBundleItemOf<T>(key, (*bundle)->Names()) : std::vector<T>();
	}

private:
	OrderedMap<std::string, std::shared_ptr<AssetBundle>> m_bundles; // by location
};

} // namespace Kestrane::AssetBundleDownloader
