// The pictures of data/, drawn when the game is built.

#include "engine/log.h"
#include "engine/picture_file.h"
#include "engine/resources.h"
#include "engine/sprite.h"
#include <fstream>
#include <map>
#include <sstream>
#include <zstd.h>

namespace {

constexpr float UnitsPerWorldUnit = 60;

struct Picture {
	std::string line; // of the file's text, until somebody asks for the sprite
	SpritePtr sprite;
};

// The game's own, and those of bundles. Where a piece begins also says in which of them, so that no two are alike.
constexpr int FileBit = 40;

class PictureFiles {
public:
	PictureFiles() {
		for (auto& line : Add(PICTURES_FILE, 0)) pictures[line.substr(0, line.find(' '))].line = line;
	}

	std::vector<std::string> Add(const std::string& name, size_t from) {
		std::ifstream file(name, std::ios::binary);
		file.seekg(std::streamoff(from));
		std::vector<std::string> lines;
		for (std::string line; std::getline(file, line) && !line.empty();) lines.push_back(line);
		std::streamoff start = file.tellg();
		m_files.push_back({std::move(file), start});
		return lines;
	}
	uint64_t Last() const { return uint64_t(m_files.size() - 1) << FileBit; }

	bool IsHere(uint64_t begin, size_t bytes) const {
		bool isOwn = begin >> FileBit == 0; // a bundle is opened when all of it has come
		return !isOwn || isHere(PICTURES_FILE, uint64_t(m_files[0].second) + begin, bytes);
	}

	std::string Read(uint64_t begin, size_t bytes) {
		auto& [file, start] = m_files[begin >> FileBit];
		std::string content(bytes, 0);
		file.clear();
		file.seekg(start + std::streamoff(begin & ((1ull << FileBit) - 1)));
		file.read(content.data(), std::streamsize(bytes));
		return content;
	}

	std::map<std::string, Picture> pictures; // by path

private:
	std::vector<std::pair<std::ifstream, std::streamoff>> m_files; // with the start of their pixels
};

PictureFiles& Files() {
	static PictureFiles files;
	return files;
}

SpritePtr ReadSprite(const std::string& line, uint64_t file = 0) {
	auto sprite = std::make_shared<Sprite>();
	std::istringstream in(line);
	std::string print;
	size_t count;
	in >> sprite->path >> print >> sprite->pixelSize.x >> sprite->pixelSize.y >> count;
	sprite->name = sprite->path.substr(sprite->path.rfind('/') + 1);
	sprite->size = sprite->pixelSize / UnitsPerWorldUnit;

	// Neighbours get exactly the same corners, or there would be gaps between them.
	auto at = [&](int x, int y) {
		float unit = PicturePixels * UnitsPerWorldUnit;
		return Vector2{float(x) / unit - sprite->size.x / 2, sprite->size.y / 2 - float(y) / unit};
	};
	Vector2 from{1e9f, 1e9f}, to{-1e9f, -1e9f};
	sprite->pieces.resize(count);
	for (Piece& p : sprite->pieces) {
		in >> p.x >> p.y >> p.w >> p.h >> p.begin >> p.bytes;
		p.begin += file;
		p.from = at(p.x, p.y + p.h), p.to = at(p.x + p.w, p.y);
		from = {std::min(from.x, p.from.x), std::min(from.y, p.from.y)};
		to = {std::max(to.x, p.to.x), std::max(to.y, p.to.y)};
	}
	if (count) sprite->visible = {from.x, from.y, to.x - from.x, to.y - from.y};
	return sprite;
}

const SpritePtr& SpriteOf(Picture& picture) {
	if (!picture.sprite) picture.sprite = ReadSprite(std::exchange(picture.line, {}));
	return picture.sprite;
}

} // namespace

std::vector<SpritePtr> ReadPictureFile(const std::string& file, size_t from) {
	std::vector<SpritePtr> sprites;
	auto lines = Files().Add(file, from);
	for (auto& line : lines) sprites.push_back(ReadSprite(line, Files().Last()));
	return sprites;
}

void AddSprite(const SpritePtr& sprite) { Files().pictures[sprite->path] = {{}, sprite}; }

SpritePtr LoadSprite(const std::string& path, Missing missing) {
	auto found = Files().pictures.find(path);
	if (found != Files().pictures.end()) return SpriteOf(found->second);
	if (missing == Missing::IsProblem) ReportProblem("no picture \"" + path + "\"");
	return nullptr;
}

std::vector<SpritePtr> LoadSprites(const std::string& folder) {
	std::string start = folder;
	if (!start.ends_with('/')) start += '/';
	std::vector<SpritePtr> sprites;
	auto& pictures = Files().pictures;
	for (auto at = pictures.lower_bound(start); at != pictures.end() && at->first.starts_with(start); ++at)
		if (at->first.find('/', start.size()) == std::string::npos) sprites.push_back(SpriteOf(at->second));
	return sprites;
}

bool IsHere(const Piece& piece) { return Files().IsHere(piece.begin, piece.bytes); }

std::vector<uint32_t> ReadPiece(const Piece& piece) {
	std::vector<uint32_t> pixels(size_t(WithMargin(piece.w)) * WithMargin(piece.h));
	std::string compressed = Files().Read(piece.begin, piece.bytes);
	size_t size = ZSTD_decompress(pixels.data(), pixels.size() * 4, compressed.data(), compressed.size());
	if (size != pixels.size() * 4) ReportProblem("a part of a picture can't be read");
	return pixels;
}
