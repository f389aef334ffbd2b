#include "app/bundles/asset_bundle_downloader_system.h"
#include "engine/classes.h"
#include "engine/interface.h"
#include "framework/scene_starter.h"
#include "unused/sprite_listing.h"

namespace Kestrane::AssetBundleDownloader {

// Names pictures that lie in bundles, and shows them once they are here. Until then its object looks as authored.
class ISpriteLoader {
public:
	virtual ~ISpriteLoader() = default;
	virtual std::vector<std::string> GetAssetPath() const = 0;
	virtual void AttachSprite(const std::vector<SpritePtr>& sprites) = 0; // one for each path; some may be none
};

enum class TargetType { Image, SpriteRenderer };
std::span<const char* const> NamesOf(TargetType) {
	static const char* const names[] = {"Image", "SpriteRenderer"};
	return names;
}

// For a screen with one picture that comes from a server.
class AssetBundleSpriteLoader : public Component, public ISpriteLoader {
public:
	void Authored(Fields& f) override { f("m_assetPath", m_assetPath), f("m_renderMode", m_renderMode); }
	std::vector<std::string> GetAssetPath() const override { return {m_assetPath}; }
	void AttachSprite(const std::vector<SpritePtr>& sprites) override {
		if (!sprites[0]) return;
		auto* image = Object().Get<Image>();
		auto* renderer = Object().Get<SpriteRenderer>();
		if (m_renderMode == TargetType::Image && image) image->sprite = sprites[0];
		if (m_renderMode == TargetType::SpriteRenderer && renderer) renderer->sprite = sprites[0];
	}

private:
	std::string m_assetPath;
	TargetType m_renderMode = TargetType::SpriteRenderer;
};
COMPONENT(AssetBundleSpriteLoader)

// The same for a picture that changes.
class AssetBundleSpriteListingLoader : public Component, public ISpriteLoader {
public:
	void Authored(Fields& f) override { f("m_assetPath", m_assetPath); }
	std::vector<std::string> GetAssetPath() const override { return m_assetPath; }
	void AttachSprite(const std::vector<SpritePtr>& sprites) override {
		auto* listing = Object().Get<SpriteListing>();
		if (!listing) return;
		listing->m_availableSprite = sprites;
		listing->Init();
		listing->UpdateSprite();
	}

private:
	std::vector<std::string> m_assetPath;
};
COMPONENT(AssetBundleSpriteListingLoader)

// The same for the states of a button.
class AssetBundleSpriteButtonLoader : public Component, public ISpriteLoader {
public:
	void Authored(Fields& f) override {
		f("m_highlighted", m_highlighted), f("m_pressed", m_pressed);
		f("m_selected", m_selected), f("m_disabled", m_disabled);
	}
	std::vector<std::string> GetAssetPath() const override { return {m_pressed, m_selected, m_disabled}; }
	void AttachSprite(const std::vector<SpritePtr>& sprites) override {
		auto* button = Object().Get<Button>();
		if (button) button->pressed = sprites[0], button->selected = sprites[1], button->disabled = sprites[2];
	}

private:
	std::string m_highlighted; // under a mouse that isn't pressed: a finger never shows it
	std::string m_pressed, m_selected, m_disabled;
};
COMPONENT(AssetBundleSpriteButtonLoader)

// Serves the loaders of a screen, and fetches all bundles when none is here yet. The scene's own controller keeps up to
// date what shows one of several pictures.
class AssetBundleSpriteLoaderController : public Component, public ISceneController, public IDownloadListener {
public:
	void Authored(Fields& f) override { f("m_mainScreen", m_mainScreen); }
	void InitSceneController(ISceneStarter& starter) override {
		m_downloader = starter.Engine()->GetSystem<AssetBundleDownloaderSystem>();
		if (!m_mainScreen) return;
		for (auto* listing : m_mainScreen->GetAllBelow<SpriteListing>()) {
			listing->Init();
			m_allSpriteListing.push_back(listing);
		}
		for (auto* loader : m_mainScreen->GetAllBelow<ISpriteLoader>(Search::ActiveOnly))
			m_allSpriteLoader.push_back(loader);
		if (m_downloader->ActiveStorage()) return LoadSprites();
		m_downloader->InitEv(this);
		m_downloader->Download();
	}
	void OnDownloadComplete() override {
		LoadSprites();
		Dispose();
	}

	void UpdateAllSpriteListing() { // every step
		for (SpriteListing* listing : m_allSpriteListing)
			if (listing) listing->UpdateSprite();
	}
	void Dispose() { // when the scene ends
		if (m_downloader) m_downloader->DisposeEv(this);
	}

private:
	void LoadSprites() {
		if (!m_mainScreen || !m_downloader->ActiveStorage()) return;
		for (ISpriteLoader* loader : m_allSpriteLoader)
			if (loader)
				loader->AttachSprite(m_downloader->ActiveStorage()->LoadBundleItem<SpritePtr>(loader->GetAssetPath()));
	}

	Ref<SceneObject> m_mainScreen;
	std::vector<Ref<SpriteListing>> m_allSpriteListing;
	std::vector<Ref<ISpriteLoader>> m_allSpriteLoader; // those that are switched on when the scene begins
	Ref<AssetBundleDownloaderSystem> m_downloader;
};
COMPONENT(AssetBundleSpriteLoaderController)

// The controller of a scene that has nothing but such a screen.
class TempGameController : public Component, public ISceneController {
public:
	void Authored(Fields& f) override { f("m_spriteLoaderController", m_spriteLoaderController); }
	void UpdateSceneController(float) override {
		if (m_spriteLoaderController) m_spriteLoaderController->UpdateAllSpriteListing();
	}
	void DestroySceneController() override {
		if (m_spriteLoaderController) m_spriteLoaderController->Dispose();
	}

private:
	Ref<AssetBundleSpriteLoaderController> m_spriteLoaderController;
};
COMPONENT(TempGameController)

} // namespace Kestrane::AssetBundleDownloader
