// The pictures of data/, drawn and packed into pages when the game is built (tools/atlas.cpp).

#include "engine/log.h"
#include "engine/resources.h"
#include "engine/sprite.h"
#include <fstream>
#include <map>
#include <sstream>
#include <stb/stb_image.h>

namespace {

constexpr float UnitsPerWorldUnit = 60;

SpritePtr ReadPicture(const std::string& line, const std::map<int, Vector2>& pageSizes) {
	std::istringstream in(line);
	std::string path;
	int page;
	float x, y, w, h, offsetX, offsetY, scale, viewW, viewH;
	if (!(in >> path >> page >> x >> y >> w >> h >> offsetX >> offsetY >> scale >> viewW >> viewH)) return nullptr;
	auto pageSize = pageSizes.find(page);
	if (w <= 0 || h <= 0 || pageSize == pageSizes.end()) return nullptr;

	// One transparent pixel more where the picture has them, for a soft contour.
	if (offsetX + w < viewW * scale) w++;
	if (offsetY + h < viewH * scale) h++;
	if (offsetX > 0) offsetX--, x--, w++;
	if (offsetY > 0) offsetY--, y--, h++;

	auto sprite = std::make_shared<Sprite>();
	sprite->path = path;
	sprite->name = path.substr(path.rfind('/') + 1);
	sprite->page = page;
	sprite->pixelSize = {viewW, viewH};
	sprite->size = sprite->pixelSize / UnitsPerWorldUnit;
	float unit = scale * UnitsPerWorldUnit; // pixels of the page
	float top = sprite->size.y / 2 - offsetY / unit;
	sprite->visible = {offsetX / unit - sprite->size.x / 2, top - h / unit, w / unit, h / unit};
	auto [pageW, pageH] = pageSize->second;
	sprite->uv = {x / pageW, (y + h) / pageH, w / pageW, -h / pageH};
	return sprite;
}

std::string PageFile(int page) { return std::string(PICTURES_FOLDER) + "/page" + std::to_string(page) + ".png"; }

std::map<int, Vector2> PageSizes() {
	std::map<int, Vector2> sizes;
	int width, height, channels;
	for (int page = 0; stbi_info(PageFile(page).c_str(), &width, &height, &channels); page++)
		sizes[page] = {float(width), float(height)};
	return sizes;
}

const std::map<std::string, SpritePtr>& Pictures() {
	static const auto pictures = [] {
		std::map<std::string, SpritePtr> all;
		auto pageSizes = PageSizes();
		std::ifstream index(std::string(PICTURES_FOLDER) + "/pictures.txt");
		for (std::string line; std::getline(index, line);)
			if (SpritePtr picture = ReadPicture(line, pageSizes)) all[picture->path] = picture;
		return all;
	}();
	return pictures;
}

std::map<int, AtlasPage>& ReadPages() {
	static std::map<int, AtlasPage> pages;
	return pages;
}

} // namespace

SpritePtr LoadSprite(const std::string& path, Missing missing) {
	auto found = Pictures().find(path);
	if (found != Pictures().end()) return found->second;
	if (missing == Missing::IsProblem) ReportProblem("no picture \"" + path + "\"");
	return nullptr;
}

std::vector<SpritePtr> LoadSprites(const std::string& folder) {
	std::string start = folder;
	if (!start.ends_with('/')) start += '/';
	std::vector<SpritePtr> sprites;
	for (auto at = Pictures().lower_bound(start); at != Pictures().end() && at->first.starts_with(start); ++at)
		if (at->first.find('/', start.size()) == std::string::npos) sprites.push_back(at->second);
	return sprites;
}

const AtlasPage& ReadAtlasPage(int number) {
	AtlasPage& page = ReadPages()[number];
	if (!page.pixels.empty()) return page;
	int channels;
	std::unique_ptr<stbi_uc, void (*)(void*)> read(
		stbi_load(PageFile(number).c_str(), &page.width, &page.height, &channels, 4), stbi_image_free);
	if (!read) {
		ReportProblem("page " + std::to_string(number) + " of the pictures can't be read");
		return page = {};
	}
	auto* pixels = reinterpret_cast<const Color32*>(read.get());
	page.pixels.assign(pixels, pixels + size_t(page.width) * page.height);
	return page;
}

void ForgetAtlasPages() { ReadPages().clear(); }
