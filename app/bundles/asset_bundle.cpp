#include "app/bundles/asset_bundle.h"
#include "engine/files.h"
#include "engine/resources.h"
#include "engine/sprite.h"
#include <algorithm>
#include <sstream>

namespace Kestrane::AssetBundleDownloader {

std::shared_ptr<AssetBundle> AssetBundle::Open(const std::string& file) {
	std::string content = ReadFile(file).value_or("");
	size_t listEnd = content.find("\n\n"), at = listEnd + 2;
	if (listEnd == std::string::npos) return nullptr;
	auto bundle = std::make_shared<AssetBundle>();
	std::istringstream list(content.substr(0, listEnd));
	std::string name;
	for (size_t size; list >> size && std::getline(list >> std::ws, name); at += size) {
		bool isScene = name.starts_with("Scenes/"); // the game's own: with a broken one no place would open
		if (!IsInnerPath(name) || isScene || size > content.size() - at) return nullptr;
		if (name == "pictures.dat") bundle->m_sprites = ReadPictureFile(DataFolder() + "/" + file, at);
		else bundle->m_texts[name.substr(0, name.rfind('.'))] = content.substr(at, size);
	}
	return at == content.size() ? bundle : nullptr;
}

template <> SpritePtr AssetBundle::Find(const std::string& path) const {
	auto found = std::ranges::find(m_sprites, path, [](auto& sprite) { return sprite->path; });
	return found == m_sprites.end() ? nullptr : *found;
}

template <> SceneObject* AssetBundle::Find(const std::string& path) const {
	bool isHere = path.starts_with("Prefabs/") && m_texts.contains(path);
	return isHere ? LoadTemplate(path, Missing::IsFine) : nullptr;
}

std::vector<std::string> AssetBundle::Names() const {
	std::vector<std::string> names;
	for (auto& [path, text] : m_texts) names.push_back(path);
	for (auto& sprite : m_sprites) names.push_back(sprite->path);
	return names;
}

void AssetBundle::AddToResources() const {
	for (auto& [path, text] : m_texts) AddTextResource(path, text);
	for (auto& sprite : m_sprites) AddSprite(sprite);
}

} // namespace Kestrane::AssetBundleDownloader
