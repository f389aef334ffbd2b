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

class PictureFile {
public:
	PictureFile() : m_file(PICTURES_FILE, std::ios::binary) {
		for (std::string line; std::getline(m_file, line) && !line.empty();)
			pictures[line.substr(0, line.find(' '))].line = line;
		m_start = m_file.tellg();
	}

	std::string Read(size_t begin, size_t bytes) {
		std::string content(bytes, 0);
		m_file.clear();
		m_file.seekg(m_start + std::streamoff(begin));
		m_file.read(content.data(), std::streamsize(bytes));
		return content;
	}

	std::map<std::string, Picture> pictures; // by path

private:
	std::ifstream m_file;
	std::streamoff m_start;
};

PictureFile& File() {
	static PictureFile file;
	return file;
}

SpritePtr ReadSprite(const std::string& line) {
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

SpritePtr LoadSprite(const std::string& path, Missing missing) {
	auto found = File().pictures.find(path);
	if (found != File().pictures.end()) return SpriteOf(found->second);
	if (missing == Missing::IsProblem) ReportProblem("no picture \"" + path + "\"");
	return nullptr;
}

std::vector<SpritePtr> LoadSprites(const std::string& folder) {
	std::string start = folder;
	if (!start.ends_with('/')) start += '/';
	std::vector<SpritePtr> sprites;
	auto& pictures = File().pictures;
	for (auto at = pictures.lower_bound(start); at != pictures.end() && at->first.starts_with(start); ++at)
		if (at->first.find('/', start.size()) == std::string::npos) sprites.push_back(SpriteOf(at->second));
	return sprites;
}

std::vector<uint32_t> ReadPiece(const Piece& piece) {
	std::vector<uint32_t> pixels(size_t(WithMargin(piece.w)) * WithMargin(piece.h));
	std::string compressed = File().Read(piece.begin, piece.bytes);
	size_t size = ZSTD_decompress(pixels.data(), pixels.size() * 4, compressed.data(), compressed.size());
	if (size != pixels.size() * 4) ReportProblem("a part of a picture can't be read");
	return pixels;
}
