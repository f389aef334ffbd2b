#include "engine/pages.h"
#include "engine/picture_file.h"
#include <GLES3/gl3.h>

constexpr int PageSize = 1024;
constexpr int UsualPages = 10; // 55 MB
constexpr int Levels = 3;      // a page is there at full, half and quarter size
constexpr int Grid = 4;        // so pieces begin at every fourth pixel

static int WidthOf(const Piece& piece, bool isHalf) { return WithMargin(piece.w) >> isHalf; }
static int HeightOf(const Piece& piece, bool isHalf) { return WithMargin(piece.h) >> isHalf; }

// When there are too many pages, the one that holds most of what is no longer seen goes. What is still seen of it is
// read again, into another one.
void Pages::Begin() {
	m_picture++;
	auto unseen = [](const Page& page) { return page.filled - page.shown; };
	if (m_pages.size() > UsualPages) {
		auto most = std::ranges::max_element(m_pages, {}, unseen);
		if (unseen(*most) > PageSize * PageSize / 4) Clear(*most);
	}
	for (Page& page : m_pages) page.shown = 0;
}

void Pages::Clear(Page& page) {
	std::erase_if(m_known, [&](auto& known) { return known.second.page == &page; });
	stbrp_init_target(&page.packer, PageSize / Grid, PageSize / Grid, page.nodes.data(), int(page.nodes.size()));
	page.filled = 0;
}

void Pages::Forget() {
	for (Page& page : m_pages) Clear(page);
}

const Pages::Place* Pages::Show(const Piece& piece, bool isSmall) {
	bool isHalf = piece.isHalf || isSmall;
	auto found = m_known.find(piece.begin);
	bool isKnown = found != m_known.end(), isGoodEnough = isKnown && (isHalf || !found->second.isHalf);
	if (!isGoodEnough && IsHere(piece)) found = m_known.insert_or_assign(piece.begin, Add(piece, isHalf)).first;
	else if (!isKnown) return nullptr;
	Known& known = found->second;
	if (std::exchange(known.shown, m_picture) != m_picture)
		known.page->shown += WidthOf(piece, known.isHalf) * HeightOf(piece, known.isHalf);
	return &known.place;
}

Pages::Known Pages::Add(const Piece& piece, bool isHalf) {
	stbrp_rect cell{};
	cell.w = WidthOf(piece, isHalf) / Grid, cell.h = HeightOf(piece, isHalf) / Grid;
	auto hasRoom = [&](Page& page) { return stbrp_pack_rects(&page.packer, &cell, 1) != 0; };
	auto found = std::ranges::find_if(m_pages, hasRoom);
	Page& page = found != m_pages.end() ? *found : AddPage();
	if (found == m_pages.end()) hasRoom(page);

	int x = cell.x * Grid, y = cell.y * Grid;
	page.filled += WidthOf(piece, isHalf) * HeightOf(piece, isHalf);
	m_new.push_back({piece, isHalf, page.texture, x, y});
	float pixel = (isHalf ? 0.5f : 1.0f) / PageSize;
	float left = float(x) / PageSize + PieceMargin * pixel, top = float(y) / PageSize + PieceMargin * pixel;
	return {
		&page, {page.texture, {left, top + float(piece.h) * pixel}, {left + float(piece.w) * pixel, top}}, isHalf, 0};
}

Pages::Page& Pages::AddPage() {
	Page& page = m_pages.emplace_back();
	page.nodes.resize(PageSize / Grid);
	Clear(page);
	glGenTextures(1, &page.texture);
	glBindTexture(GL_TEXTURE_2D, page.texture);
	glTexStorage2D(GL_TEXTURE_2D, Levels, GL_RGBA8, PageSize, PageSize);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
	return page;
}

void Pages::Read() {
	for (const New& added : m_new) {
		glBindTexture(GL_TEXTURE_2D, added.texture);
		int width = WidthOf(added.piece, added.isHalf), height = HeightOf(added.piece, added.isHalf);
		std::vector<uint32_t> pixels = ReadPiece(added.piece);
		if (added.isHalf && !added.piece.isHalf) pixels = Halve(pixels, WithMargin(added.piece.w));
		for (int level = 0; level < Levels; level++) {
			if (level) pixels = Halve(pixels, width >> (level - 1));
			glTexSubImage2D(GL_TEXTURE_2D, level, added.x >> level, added.y >> level, width >> level, height >> level,
				GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
		}
	}
	m_new.clear();
	m_pages.remove_if([](Page& page) {
		if (!page.filled) glDeleteTextures(1, &page.texture);
		return !page.filled;
	});
}
