#include "engine/text.h"
#include "engine/classes.h"
#include "engine/interface.h"
#include "engine/log.h"
#include "engine/resources.h"
#include <filesystem>
#include <fribidi.h>
#include <map>
#include <SDL_ttf.h>

namespace {

using Codes = std::u32string;

constexpr int MeasureSize = 64;                              // texts are laid out alike on all screens
constexpr float LetterShare = 0.8f, BaseLineShare = 0.27f;   // of a line's height
constexpr int DrawnSizes[] = {20, 28, 40, 56, 80, 112, 160}; // a letter shrinks by less than a third
constexpr int PageSize = 1024;

// The first font that has a letter draws it. Chinese and Japanese write some letters of one code differently.
enum Font { Latin, Chinese, Japanese, FontCount };
const char* const FontFiles[FontCount] = {"DejaVuSans-Bold.ttf", "wqy-microhei.ttc", "MTLmr3m.ttf"};

// ---- Fonts

std::string FindFont(const std::string& file) {
	namespace fs = std::filesystem;
	const char* home = std::getenv("HOME");
	for (std::string folder : {"/usr/share/fonts", "/usr/local/share/fonts", home ? "~/.local/share/fonts" : ""}) {
		if (folder.starts_with('~')) folder.replace(0, 1, home);
		std::error_code error;
		auto options = fs::directory_options::skip_permission_denied;
		for (fs::recursive_directory_iterator at(folder, options, error), end; !error && at != end; at.increment(error))
			if (at->path().filename() == file) return at->path().string();
	}
	ReportProblem("no font \"" + file + "\"");
	return {};
}

bool lacksFont = false; // it's on its way: texts are laid out again

TTF_Font* OpenFont(int font, int size) {
	static std::string files[FontCount];
	static std::map<std::pair<int, int>, TTF_Font*> opened;
	auto [known, isNew] = opened.try_emplace({font, size});
	if (!isNew) return known->second;
	if (!TTF_WasInit()) {
		TTF_Init();
		for (int i = 0; i < FontCount; i++) files[i] = FindFont(FontFiles[i]);
	}
	if (files[font].empty()) return nullptr;
	if (!isHere(files[font], 0, WholeFile)) return opened.erase(known), lacksFont = true, nullptr;
	known->second = TTF_OpenFont(files[font].c_str(), size);
	if (known->second && font != Latin) TTF_SetFontStyle(known->second, TTF_STYLE_BOLD); // as heavy as the others
	return known->second;
}

int FontOf(char32_t code, bool isJapanese) {
	for (int font : {int(Latin), isJapanese ? int(Japanese) : int(Chinese), isJapanese ? int(Chinese) : int(Japanese)})
		if (TTF_Font* opened = OpenFont(font, MeasureSize); opened && TTF_GlyphIsProvided32(opened, code)) return font;
	return Latin;
}

// ---- Lines

bool IsKana(char32_t code) { return code >= 0x3041 && code <= 0x30ff; }
bool IsWide(char32_t code) { return code >= 0x2e80; } // these need no space to start a new line
bool CantStartLine(char32_t code) {
	constexpr std::u32string_view marks = U"、。，．！？：；）」』】〉》”’ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
	return marks.find(code) != marks.npos;
}
bool CantEndLine(char32_t code) {
	constexpr std::u32string_view marks = U"（「『【〈《“‘";
	return marks.find(code) != marks.npos;
}

bool MayBreak(const Codes& text, size_t before) {
	char32_t last = text[before - 1], next = text[before];
	if (last == ' ') return next != ' ';
	return (IsWide(last) || IsWide(next)) && next != ' ' && !CantStartLine(next) && !CantEndLine(last);
}

// The signs above and below Arabic letters. Nothing here knows where on a letter they go, and texts are read without.
bool IsVowelSign(char32_t code) { return (code >= 0x64b && code <= 0x652) || code == 0x670; }

struct Line {
	std::vector<Letter> letters; // in letter sizes, from the left end
	float width = 0;
};

class Writer {
public:
	Writer(const Codes& text, bool isJapanese) : m_text(text), m_isJapanese(isJapanese) {
		std::vector<FriBidiCharType> types(text.size());
		fribidi_get_bidi_types(Chars(text), int(text.size()), types.data());
		m_direction = fribidi_get_par_direction(types.data(), int(types.size()));
	}

	std::vector<Line> Wrap(float width) const {
		std::vector<Line> lines;
		size_t start = 0, fits = 0; // where the line starts, and the last place where it may end
		for (size_t at = 1; at <= m_text.size(); at++) {
			if (at < m_text.size() && !MayBreak(m_text, at)) continue;
			if (width > 0 && fits > start && Write(start, at).width > width) {
				lines.push_back(Write(start, fits));
				start = fits;
			}
			fits = at;
		}
		lines.push_back(Write(start, m_text.size()));
		return lines;
	}

private:
	static const FriBidiChar* Chars(const Codes& text) { return reinterpret_cast<const FriBidiChar*>(text.data()); }

	// Joins Arabic letters and puts all in the order in which they are seen, from the left.
	Line Write(size_t start, size_t end) const {
		while (end > start && m_text[end - 1] == ' ') end--;
		Codes logical = m_text.substr(start, end - start), visual(logical.size() + 1, 0);
		FriBidiParType direction = m_direction;
		auto* seen = reinterpret_cast<FriBidiChar*>(visual.data());
		fribidi_log2vis(Chars(logical), int(logical.size()), &direction, seen, nullptr, nullptr, nullptr);

		Line line;
		const Letter* last = nullptr;
		for (char32_t code : visual) {
			// Nothing is left of the second of two letters that were joined into one; marks of direction aren't seen.
			if (code < ' ' || code == 0xfeff || (code >= 0x200b && code <= 0x200f) ||
				(code >= 0x202a && code <= 0x202e))
				continue;
			int font = FontOf(code, m_isJapanese);
			TTF_Font* opened = OpenFont(font, MeasureSize);
			int advance = MeasureSize / 2;
			if (opened) TTF_GlyphMetrics32(opened, code, nullptr, nullptr, nullptr, nullptr, &advance);
			if (opened && last && last->font == font)
				line.width += float(TTF_GetFontKerningSizeGlyphs32(opened, last->code, code)) / MeasureSize;
			last = &line.letters.emplace_back(Letter{font, code, {line.width, 0}});
			line.width += float(advance) / MeasureSize;
		}
		return line;
	}

	const Codes& m_text;
	bool m_isJapanese;
	FriBidiParType m_direction;
};

Codes Decode(const std::string& text) {
	Codes codes(text.size() + 1, 0);
	auto* to = reinterpret_cast<FriBidiChar*>(codes.data());
	codes.resize(size_t(fribidi_charset_to_unicode(FRIBIDI_CHAR_SET_UTF8, text.data(), int(text.size()), to)));
	return codes;
}

TextLayout Arrange(const Text& text, Rect box) {
	Codes all = Decode(text.text);
	std::erase_if(all, IsVowelSign);
	bool isJapanese = text.language == "jp" || (text.language.empty() && std::ranges::any_of(all, IsKana));
	float letterSize = text.size * LetterShare;
	std::vector<Line> lines;
	for (size_t start = 0; start <= all.size();) {
		size_t end = std::min(all.find(U'\n', start), all.size());
		Codes paragraph = all.substr(start, end - start);
		for (Line& line : Writer(paragraph, isJapanese).Wrap(box.width / letterSize)) lines.push_back(std::move(line));
		start = end + 1;
	}

	TextLayout layout;
	layout.letterSize = letterSize;
	float height = text.size * float(lines.size()), top = box.y + (box.height + height) / 2;
	float left = box.x + box.width, right = box.x, y = top;
	for (Line& line : lines) {
		float width = line.width * letterSize, free = box.width - width;
		float x = box.x + (text.align == TextAlign::Left ? 0 : text.align == TextAlign::Center ? free / 2 : free);
		left = std::min(left, x), right = std::max(right, x + width);
		y -= text.size;
		for (Letter& letter : line.letters) {
			letter.pen = {x + letter.pen.x * letterSize, y + BaseLineShare * text.size};
			layout.letters.push_back(letter);
		}
	}
	layout.area = {left, y, right - left, height};
	return layout;
}

// ---- Pictures of letters

// Pages that fill row by row.
struct LetterPages {
	TexturePtr page;
	int x = 0, y = 0, rowHeight = 0;

	Rect Place(int width, int height) {
		if (x + width > PageSize) x = 0, y += rowHeight, rowHeight = 0;
		if (!page || y + height > PageSize) {
			page = std::make_shared<Texture>(PageSize, PageSize);
			std::ranges::fill(page->pixels, Color32{255, 255, 255, 0});
			x = y = rowHeight = 0;
		}
		Rect place{float(x), float(y), float(width), float(height)};
		x += width + 1;
		rowHeight = std::max(rowHeight, height + 1);
		return place;
	}
};

LetterPicture DrawLetter(const Letter& letter, int size) {
	static LetterPages pages;
	TTF_Font* font = OpenFont(letter.font, size);
	if (!font || letter.code == ' ') return {};
	std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> drawn(
		TTF_RenderGlyph32_Blended(font, letter.code, {255, 255, 255, 255}), SDL_FreeSurface);
	if (!drawn || drawn->w > PageSize || drawn->h > PageSize) return {};
	int left = 0, top = 0;
	TTF_GlyphMetrics32(font, letter.code, &left, nullptr, nullptr, &top, nullptr);
	top = std::max(top, TTF_FontAscent(font)); // of the picture: some letters are higher than the line

	Rect place = pages.Place(drawn->w, drawn->h);
	for (int y = 0; y < drawn->h; y++) {
		auto* row = reinterpret_cast<const uint32_t*>(static_cast<const char*>(drawn->pixels) + y * drawn->pitch);
		auto* to = &pages.page->pixels[size_t(place.y + drawn->h - 1 - y) * PageSize + size_t(place.x)];
		for (int x = 0; x < drawn->w; x++) to[x].a = uint8_t(row[x] >> 24);
	}
	pages.page->Apply();

	float unit = 1.0f / float(size), share = 1.0f / PageSize;
	return {pages.page, {place.x * share, place.y * share, place.width * share, place.height * share},
		{float(std::min(left, 0)) * unit, float(top - drawn->h) * unit, place.width * unit, place.height * unit}};
}

} // namespace

const LetterPicture& PictureOf(const Letter& letter, float pixels) {
	static std::map<std::tuple<int, uint32_t, int>, LetterPicture> drawn;
	int size = *std::ranges::find_if(DrawnSizes, [&](int one) { return float(one) >= pixels || one == DrawnSizes[6]; });
	auto [known, isNew] = drawn.try_emplace({letter.font, letter.code, size});
	if (isNew) known->second = DrawLetter(letter, size);
	return known->second;
}

const TextLayout& LayOut(const Text& text) {
	Rect box{-text.width / 2, 0, text.width, 0};
	if (auto* rect = text.Object().Get<RectTransform>()) box = rect->LocalRect();
	using Key = std::tuple<std::string, std::string, float, TextAlign, float, float, float, float>;
	static std::map<Key, TextLayout> known;
	if (known.size() > 1000 || std::exchange(lacksFont, false)) known.clear(); // a counter writes ever new ones
	Key key{text.text, text.language, text.size, text.align, box.x, box.y, box.width, box.height};
	auto [found, isNew] = known.try_emplace(std::move(key));
	if (isNew) found->second = Arrange(text, box);
	return found->second;
}

// ---- The component

Bounds Text::WorldBounds() const { return BoundsOf(Object(), LayOut(*this).area); }

void Text::Authored(Fields& f) {
	Renderer::Authored(f);
	f("text", text), f("size", size), f("width", width), f("align", align), f("language", language);
}

COMPONENT(Text)
