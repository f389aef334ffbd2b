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
		for (auto& line : Add(m_own, 0)) pictures[line.substr(0, line.find(' '))].line = line;
	}

	std::vector<std::string> Add(const std::string& name, size_t from) {
		std::ifstream file(name, std::ios::binary);
		file.seekg(std::streamoff(from));
		std::vector<std::string> lines;
		for (std::string line; std::getline(file, line) && !line.empty();) lines.push_back(line);
		std::streamoff start = file.tellg();
		std::streamoff end = file.seekg(0, std::ios::end).tellg(); // when the list has no end both are -1
		m_files.push_back({std::move(file), start, uint64_t(end - start)});
		return lines;
	}
	uint64_t Last() const { return uint64_t(m_files.size() - 1) << FileBit; }

	bool IsHere(uint64_t begin, size_t bytes) const {
		bool isOwn = begin >> FileBit == 0; // a bundle is opened when all of it has come
		return !isOwn || isHere(m_own, uint64_t(m_files[0].start) + begin, bytes);
	}

	bool Has(uint64_t file, uint64_t begin, uint64_t bytes) const {
		uint64_t size = m_files[file >> FileBit].size;
		return begin <= size && bytes <= size - begin;
	}

	std::string Read(uint64_t begin, size_t bytes) {
		auto& [file, start, size] = m_files[begin >> FileBit];
		std::string content(bytes, 0);
		file.clear();
		file.seekg(start + std::streamoff(begin & ((1ull << FileBit) - 1)));
		file.read(content.data(), std::streamsize(bytes));
		return content;
	}

	std::map<std::string, Picture> pictures; // by path

private:
	struct File {
		std::ifstream file;
		std::streamoff start; // of the pixels
		uint64_t size;
	};
	const std::string m_own = GameFolder() + "pictures.dat";
	std::vector<File> m_files;
};

PictureFiles& Files() {
	static PictureFiles files;
	return files;
}

// A file that comes from outside may have any number in it.
bool Fits(const Piece& piece, const Sprite& sprite, uint64_t file) {
	auto isWithin = [](int from, int size, float whole) {
		return from >= 0 && size > 0 && size <= PieceSize && float(from) < whole * PicturePixels + 1 - float(size);
	};
	return isWithin(piece.x, piece.w, sprite.pixelSize.x) && isWithin(piece.y, piece.h, sprite.pixelSize.y) &&
		Files().Has(file, piece.begin, piece.bytes);
}

SpritePtr LeaveOut(const std::string& line) {
	ReportProblem("a picture that doesn't fit its file: " + line.substr(0, 100));
	return nullptr;
}

SpritePtr ReadSprite(const std::string& line, uint64_t file = 0) {
	auto sprite = std::make_shared<Sprite>();
	std::istringstream in(line);
	std::string print;
	size_t count;
	in >> sprite->path >> print >> sprite->pixelSize.x >> sprite->pixelSize.y >> count;
	constexpr float largest = 1 << 24; // units of a picture, squared: more would fill the memory
	float area = sprite->pixelSize.x * sprite->pixelSize.y;
	if (!in || sprite->pixelSize.x <= 0 || area <= 0 || area > largest) return LeaveOut(line);
	sprite->name = sprite->path.substr(sprite->path.rfind('/') + 1);
	sprite->size = sprite->pixelSize / UnitsPerWorldUnit;

	// Neighbours get exactly the same corners, or there would be gaps between them.
	auto at = [&](int x, int y) {
		float unit = PicturePixels * UnitsPerWorldUnit;
		return Vector2{float(x) / unit - sprite->size.x / 2, sprite->size.y / 2 - float(y) / unit};
	};
	Vector2 from{1e9f, 1e9f}, to{-1e9f, -1e9f};
	for (size_t i = 0; i < count; i++) {
		Piece& p = sprite->pieces.emplace_back();
		in >> p.x >> p.y >> p.w >> p.h;
		p.isHalf = in.peek() == '/' && in.ignore(2);
		if (!(in >> p.begin >> p.bytes) || !Fits(p, *sprite, file)) return LeaveOut(line);
		p.begin += file;
		p.from = at(p.x, p.y + p.h), p.to = at(p.x + p.w, p.y);
		from = {std::min(from.x, p.from.x), std::min(from.y, p.from.y)};
		to = {std::max(to.x, p.to.x), std::max(to.y, p.to.y)};
	}
	if (count) sprite->visible = {from.x, from.y, to.x - from.x, to.y - from.y};

	std::string cover;
	in >> cover;
	for (char letter : cover) {
		int run = std::max(letter - CoverLetter, 0);
		sprite->cover.insert(sprite->cover.end(), size_t(run / 3), Cover(run % 3));
	}
	return sprite;
}

const SpritePtr& SpriteOf(Picture& picture) {
	if (!picture.line.empty()) picture.sprite = ReadSprite(std::exchange(picture.line, {}));
	return picture.sprite;
}

} // namespace

std::vector<SpritePtr> ReadPictureFile(const std::string& file, size_t from) {
	std::vector<SpritePtr> sprites;
	auto lines = Files().Add(file, from);
	for (auto& line : lines)
		if (auto sprite = ReadSprite(line, Files().Last())) sprites.push_back(sprite);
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
		if (at->first.find('/', start.size()) == std::string::npos && SpriteOf(at->second))
			sprites.push_back(at->second.sprite);
	return sprites;
}

bool IsHere(const Piece& piece) { return Files().IsHere(piece.begin, piece.bytes); }

std::vector<uint32_t> ReadPiece(const Piece& piece) {
	std::vector<uint32_t> pixels(size_t(WithMargin(piece.w) >> piece.isHalf) * (WithMargin(piece.h) >> piece.isHalf));
	std::string compressed = Files().Read(piece.begin, piece.bytes);
	size_t size = ZSTD_decompress(pixels.data(), pixels.size() * 4, compressed.data(), compressed.size());
	if (size != pixels.size() * 4) ReportProblem("a part of a picture can't be read");
	return pixels;
}
