#pragma once

// All that a place consists of, in one file that is fetched when the place is needed. tools/make_bundle.sh makes it of
// a folder that is laid out like data/. It begins with a line for each file in it, "size name", and an empty line.

#include "engine/fields.h"
#include <map>

namespace Kestrane::AssetBundleDownloader {

class AssetBundle {
public:
	// A file in the data folder. None when it is damaged, has a scene in it, or a name that leads out of the bundle.
	static std::shared_ptr<AssetBundle> Open(const std::string& file);

	// A SpritePtr, or a SceneObject* for a template (once it's among the resources). None when no such thing lies here.
	template <class T> T Find(const std::string& path) const;
	std::vector<std::string> Names() const; // the paths of all that it holds
	void AddToResources() const;            // from now on what it holds is found as if it lay in data/, and before that

private:
	std::map<std::string, std::string> m_texts; // by path, without ending
	std::vector<SpritePtr> m_sprites;
};
template <> SpritePtr AssetBundle::Find(const std::string& path) const;
template <> SceneObject* AssetBundle::Find(const std::string& path) const;

} // namespace Kestrane::AssetBundleDownloader
