// Draws the picture of all places in the README: each as a child finds it on the first day, between the map and the
// studio where people get a new look.

#include "engine/draw.h"
#include "engine/files.h"
#include "engine/resources.h"
#include "engine/sprite.h"
#include "engine/world.h"
#include "framework/game_persisters.h"
#include "framework/kes_engine.h"
#include "game.h"
#include "roleplay/scene/locations.h"
#include "roleplay/scene/persister.h"
#include <cstdio>
#include <filesystem>
#include <stb/stb_image_write.h>
#include <unistd.h>

constexpr int columns = 6, tileWidth = 240, tileHeight = 135, gap = 4;
constexpr int finer = 3; // each is drawn so many times as large, and made smaller

static Color32 Mean(const Texture& picture, int x, int y) {
	int red = 0, green = 0, blue = 0;
	for (int i = 0; i < finer * finer; i++) {
		Color32 c =
			picture.pixels[size_t(y * finer + i / finer) * size_t(picture.width) + size_t(x * finer + i % finer)];
		red += c.r, green += c.g, blue += c.b;
	}
	auto mean = [](int sum) { return uint8_t(sum / (finer * finer)); };
	return {mean(red), mean(green), mean(blue), 255};
}

static std::vector<TexturePtr> TakePictures() {
	using namespace Kestrane;
	World world;
	SetScreenSize({1280, 720});
	Drawing drawing(nullptr);
	world.LoadScene(world.SceneName(0)); // brings the services
	std::vector<TexturePtr> pictures;
	auto take = [&](const std::string& scene) {
		world.LoadScene(scene);
		world.Run(2);
		pictures.push_back(drawing.Picture(tileWidth * finer, tileHeight * finer));
	};
	take("Map");
	for (auto& place : Fablion::Constants::Scenes()) {
		if (ResourceFile("Locations/" + place.m_name, ".json").empty()) continue;
		auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>();
		persisters->GetPersister<Fablion::FblPersister>()->GameSceneName = place.m_name;
		take("Gameplay");
	}
	take("CharacterCustomization");
	return pictures;
}

int main(int count, char** words) {
	if (count != 2) return std::fputs("draw-places FILE.jpg\n", stderr), 1;
	setenv("SDL_VIDEODRIVER", "offscreen", 0);
	setenv("SDL_AUDIODRIVER", "dummy", 0);
	auto saves = std::filesystem::temp_directory_path() / ("places-" + std::to_string(getpid()));
	SetDataFolder(saves);
	RegisterGame();
	auto pictures = TakePictures();
	std::filesystem::remove_all(saves);

	int rows = (int(pictures.size()) + columns - 1) / columns;
	Texture all(columns * (tileWidth + gap) - gap, rows * (tileHeight + gap) - gap); // white
	for (int i = 0; i < int(pictures.size()); i++)
		for (int y = 0; y < tileHeight; y++)
			for (int x = 0; x < tileWidth; x++) {
				int left = i % columns * (tileWidth + gap), top = i / columns * (tileHeight + gap);
				all.pixels[size_t(top + y) * size_t(all.width) + size_t(left + x)] =
					Mean(*pictures[size_t(i)], x, tileHeight - 1 - y); // a texture begins below
			}
	return stbi_write_jpg(words[1], all.width, all.height, 4, all.pixels.data(), 88) ? 0 : 1;
}
