#include "engine/pages.h"
#include "engine/picture_file.h"
#include <GLES3/gl3.h>

constexpr int PageSize = 1024;
constexpr int UsualPages = 10; // 55 MB
constexpr int Levels = 3;      // a page is there at full, half and quarter size
constexpr int Grid = 4;        // so pieces begin at every fourth pixel

static int PixelsOf(const Piece& piece) { return WithMargin(piece.w) * WithMargin(piece.h); }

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

const Pages::Place* Pages::Show(const Piece& piece) {
	auto found = m_known.find(piece.begin);
	if (found == m_known.end() && !IsHere(piece)) return nullptr;
	if (found == m_known.end()) found = m_known.emplace(piece.begin, Add(piece)).first;
	Known& known = found->second;
	if (std::exchange(known.shown, m_picture) != m_picture) known.page->shown += PixelsOf(piece);
	return &known.place;
}

Pages::Known Pages::Add(const Piece& piece) {
	stbrp_rect cell{};
	cell.w = WithMargin(piece.w) / Grid, cell.h = WithMargin(piece.h) / Grid;
	auto hasRoom = [&](Page& page) { return stbrp_pack_rects(&page.packer, &cell, 1) != 0; };
	auto found = std::ranges::find_if(m_pages, hasRoom);
	Page& page = found != m_pages.end() ? *found : AddPage();
	if (found == m_pages.end()) hasRoom(page);

	int x = cell.x * Grid, y = cell.y * Grid;
	page.filled += PixelsOf(piece);
	m_new.push_back({piece, page.texture, x, y});
	float left = float(x + PieceMargin) / PageSize, top = float(y + PieceMargin) / PageSize;
	return {&page, {page.texture, {left, top + float(piece.h) / PageSize}, {left + float(piece.w) / PageSize, top}}, 0};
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

// A quarter as many pixels, each the mean of four. Two colours of a pixel are added up at once.
static std::vector<uint32_t> Halve(const std::vector<uint32_t>& pixels, int width) {
	std::vector<uint32_t> half;
	half.reserve(pixels.size() / 4);
	for (const uint32_t* row = pixels.data(); row < pixels.data() + pixels.size(); row += 2 * width)
		for (const uint32_t* at = row; at < row + width; at += 2) {
			uint32_t a = at[0], b = at[1], c = at[width], d = at[width + 1], mask = 0xff00ff;
			uint32_t even = (a & mask) + (b & mask) + (c & mask) + (d & mask) + 0x20002;
			uint32_t odd = (a >> 8 & mask) + (b >> 8 & mask) + (c >> 8 & mask) + (d >> 8 & mask) + 0x20002;
			half.push_back((even >> 2 & mask) | (odd >> 2 & mask) << 8);
		}
	return half;
}

void Pages::Read() {
	for (const New& added : m_new) {
		glBindTexture(GL_TEXTURE_2D, added.texture);
		int width = WithMargin(added.piece.w), height = WithMargin(added.piece.h);
		std::vector<uint32_t> pixels = ReadPiece(added.piece);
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
