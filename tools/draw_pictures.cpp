// Draws the SVG pictures below a folder into one file of pixels, at build time:
//
//	draw-pictures DATA_FOLDER FILE
//
// engine/picture_file.h tells what is in it.

#include "engine/picture_file.h"
#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <librsvg/rsvg.h>
#include <map>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>
#include <zstd.h>

namespace fs = std::filesystem;

struct Piece {
	int x, y, w, h;
	bool isHalf;
	std::string pixels; // compressed
};

struct Drawing {
	double width = 0, height = 0;
	std::vector<Piece> pieces;
	std::string cover;
};
using Drawings = std::map<uint64_t, Drawing>; // by print

struct Picture {
	fs::path file;
	std::string path;
	uint64_t print;
};

// Cairo keeps blue in the lowest byte, the game's textures keep red there.
static uint32_t SwapRedAndBlue(uint32_t pixel) {
	return (pixel & 0xff00ff00) | (pixel & 0xff) << 16 | (pixel >> 16 & 0xff);
}

// ---- Drawing a picture

struct Canvas {
	int width, height, stride;
	const uint32_t* pixels;

	uint32_t Pixel(int x, int y) const { return pixels[size_t(y) * stride + x]; }

	// What the view box cuts off goes on outside, or it would get a soft rim when the picture is drawn smoothed. Water
	// is cut off, too; a soft contour isn't.
	uint32_t At(int x, int y) const {
		int nearX = std::clamp(x, 0, width - 1), nearY = std::clamp(y, 0, height - 1);
		uint32_t pixel = Pixel(nearX, nearY);
		uint32_t inner = Pixel(std::clamp(x, std::min(1, width - 1), std::max(width - 2, 0)),
			std::clamp(y, std::min(1, height - 1), std::max(height - 2, 0)));
		bool isOutside = x != nearX || y != nearY, isCutOff = pixel >> 24 == 255 || pixel >> 24 == inner >> 24;
		return isOutside && !isCutOff ? 0 : SwapRedAndBlue(pixel);
	}
};

struct Area {
	int left, top, right, bottom; // the last two don't belong to it
};

static Area VisiblePart(const Canvas& canvas, Area within) {
	Area visible{within.right, within.bottom, within.left, within.top};
	for (int y = within.top; y < within.bottom; y++)
		for (int x = within.left; x < within.right; x++) {
			if (!(canvas.pixels[size_t(y) * canvas.stride + x] >> 24)) continue;
			visible.left = std::min(visible.left, x), visible.right = std::max(visible.right, x + 1);
			visible.top = std::min(visible.top, y), visible.bottom = y + 1;
		}
	return visible;
}

static std::string Compress(const std::vector<uint32_t>& pixels) {
	std::string compressed(ZSTD_compressBound(pixels.size() * 4), 0);
	size_t size = ZSTD_compress(compressed.data(), compressed.size(), pixels.data(), pixels.size() * 4, 9);
	if (ZSTD_isError(size)) throw std::runtime_error(ZSTD_getErrorName(size));
	compressed.resize(size);
	return compressed;
}

// Whether nobody sees the difference when half the size is magnified again.
static bool IsSoft(const std::vector<uint32_t>& pixels, const std::vector<uint32_t>& magnified) {
	constexpr int most = 28; // of 255
	auto isNear = [](uint32_t a, uint32_t b) {
		return std::ranges::all_of(std::array{0, 8, 16, 24},
			[=](int color) { return std::abs(int(a >> color & 255) - int(b >> color & 255)) <= most; });
	};
	return std::ranges::equal(pixels, magnified, isNear);
}

static Piece Cut(const Canvas& canvas, const Area& area) {
	Piece piece{area.left, area.top, area.right - area.left, area.bottom - area.top, false, {}};
	std::vector<uint32_t> pixels;
	for (int y = 0; y < WithMargin(piece.h); y++)
		for (int x = 0; x < WithMargin(piece.w); x++)
			pixels.push_back(canvas.At(piece.x + x - PieceMargin, piece.y + y - PieceMargin));
	std::vector<uint32_t> half = Halve(pixels, WithMargin(piece.w));
	piece.isHalf = IsSoft(pixels, Double(half, WithMargin(piece.w) / 2));
	piece.pixels = Compress(piece.isHalf ? half : pixels);
	return piece;
}

static std::vector<Piece> CutAll(const Canvas& canvas) {
	Area all = VisiblePart(canvas, {0, 0, canvas.width, canvas.height});
	// One transparent pixel more, where the picture has them, makes a soft contour.
	all = {std::max(all.left - 1, 0), std::max(all.top - 1, 0), std::min(all.right + 1, canvas.width),
		std::min(all.bottom + 1, canvas.height)};
	std::vector<Piece> pieces;
	for (int y = all.top; y < all.bottom; y += PieceSize)
		for (int x = all.left; x < all.right; x += PieceSize) {
			Area area{x, y, std::min(x + PieceSize, all.right), std::min(y + PieceSize, all.bottom)};
			Area visible = VisiblePart(canvas, area);
			if (visible.left < visible.right) pieces.push_back(Cut(canvas, area));
		}
	return pieces;
}

// ---- Where a finger finds it

static Cover CoverOf(const Canvas& canvas, const Area& square) {
	int seen = 0, opaque = 0, all = (square.right - square.left) * (square.bottom - square.top);
	for (int y = square.top; y < square.bottom; y++)
		for (int x = square.left; x < square.right; x++) {
			int alpha = canvas.pixels[size_t(y) * canvas.stride + x] >> 24;
			seen += alpha >= SeenAlpha, opaque += alpha >= OpaqueAlpha;
		}
	if (opaque > all / 2) return Cover::Opaque;
	return seen > all / 8 ? Cover::Glass : Cover::None;
}

static std::string CoverOf(const Canvas& canvas) {
	std::string runs;
	for (int y = 0; y < canvas.height; y += CoverSquare)
		for (int x = 0; x < canvas.width; x += CoverSquare) {
			int right = std::min(x + CoverSquare, canvas.width), bottom = std::min(y + CoverSquare, canvas.height);
			auto cover = int(CoverOf(canvas, {x, y, right, bottom}));
			int run = runs.empty() ? 0 : runs.back() - CoverLetter;
			if (run % 3 == cover && run / 3 > 0 && run / 3 < 25) runs.back() += 3;
			else runs += char(CoverLetter + 3 + cover);
		}
	return runs;
}

static Drawing Draw(const fs::path& file) {
	GError* error = nullptr;
	auto check = [&](bool good) {
		if (!good) throw std::runtime_error(error ? error->message : "can't be drawn");
	};
	std::unique_ptr<RsvgHandle, void (*)(void*)> svg(rsvg_handle_new_from_file(file.c_str(), &error), g_object_unref);
	check(svg != nullptr);

	gboolean hasViewBox = false;
	RsvgRectangle viewBox;
	rsvg_handle_get_intrinsic_dimensions(svg.get(), nullptr, nullptr, nullptr, nullptr, &hasViewBox, &viewBox);
	if (!hasViewBox || !(viewBox.width > 0 && viewBox.height > 0)) throw std::runtime_error("has no view box");

	RsvgRectangle whole{0, 0, viewBox.width * PicturePixels, viewBox.height * PicturePixels};
	Canvas canvas{int(std::ceil(whole.width - 1e-6)), int(std::ceil(whole.height - 1e-6)), 0, nullptr};
	std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
		cairo_image_surface_create(CAIRO_FORMAT_ARGB32, canvas.width, canvas.height), cairo_surface_destroy);
	std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(surface.get()), cairo_destroy);
	check(rsvg_handle_render_document(svg.get(), cairo.get(), &whole, &error));

	cairo_surface_flush(surface.get());
	canvas.stride = cairo_image_surface_get_stride(surface.get()) / 4;
	canvas.pixels = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface.get()));
	return {viewBox.width, viewBox.height, CutAll(canvas), CoverOf(canvas)};
}

// ---- Files

static std::string Read(const fs::path& file) {
	std::ostringstream content;
	content << std::ifstream(file, std::ios::binary).rdbuf();
	return content.str();
}

static std::vector<Picture> FindPictures(const fs::path& data, const fs::path& tool) {
	std::string toolPrint = std::to_string(std::hash<std::string>()(Read(tool)));
	std::vector<Picture> pictures;
	for (const auto& entry : fs::recursive_directory_iterator(data)) {
		if (entry.path().extension() != ".svg") continue;
		std::string path = fs::relative(entry.path(), data).replace_extension().generic_string();
		pictures.push_back({entry.path(), path, std::hash<std::string>()(Read(entry.path()) + toolPrint)});
	}
	std::ranges::sort(pictures, {}, &Picture::path);
	return pictures;
}

static Drawings ReadLast(const fs::path& file) {
	std::string content = Read(file);
	size_t start = content.find("\n\n") + 2;
	std::istringstream index(content);
	Drawings drawings;
	for (std::string line; std::getline(index, line) && !line.empty();) {
		std::istringstream in(line);
		std::string path;
		uint64_t print;
		Drawing drawing;
		size_t count, begin, bytes;
		in >> path >> print >> drawing.width >> drawing.height >> count;
		drawing.pieces.resize(count);
		for (Piece& piece : drawing.pieces) {
			in >> piece.x >> piece.y >> piece.w >> piece.h;
			piece.isHalf = in.peek() == '/' && in.ignore(2);
			in >> begin >> bytes;
			piece.pixels = content.substr(start + begin, bytes);
		}
		in >> drawing.cover;
		drawings[print] = drawing;
	}
	return drawings;
}

// Beside the old one and renamed over it: a game that runs keeps what it reads.
static void Write(const std::vector<Picture>& pictures, const Drawings& drawings, const fs::path& file) {
	std::map<uint64_t, size_t> begins;
	size_t end = 0;
	for (auto& [print, drawing] : drawings) {
		begins[print] = end;
		for (const Piece& piece : drawing.pieces) end += piece.pixels.size();
	}
	fs::path beside = file.string() + ".new";
	std::ofstream out(beside, std::ios::binary);
	out.precision(9);
	for (const Picture& picture : pictures) {
		const Drawing& drawing = drawings.at(picture.print);
		size_t begin = begins[picture.print];
		out << picture.path << ' ' << picture.print << ' ' << drawing.width << ' ' << drawing.height << ' '
			<< drawing.pieces.size();
		for (const Piece& piece : drawing.pieces) {
			out << "  " << piece.x << ' ' << piece.y << ' ' << piece.w << ' ' << piece.h << (piece.isHalf ? "/2 " : " ")
				<< begin << ' ' << piece.pixels.size();
			begin += piece.pixels.size();
		}
		out << ' ' << drawing.cover << '\n';
	}
	out << '\n';
	for (auto& [print, drawing] : drawings)
		for (const Piece& piece : drawing.pieces) out << piece.pixels;
	out.close();
	if (!out) throw std::runtime_error(beside.string() + " can't be written");
	fs::rename(beside, file);
}

template <class Work> static void InParallel(size_t count, Work work) {
	std::atomic<size_t> next = 0;
	std::vector<std::jthread> threads;
	for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
		threads.emplace_back([&] {
			for (size_t job; (job = next++) < count;) work(job);
		});
}

int main(int count, char** arguments) {
	if (count != 3) {
		std::cerr << "draw-pictures DATA_FOLDER FILE\n";
		return 2;
	}
	std::vector<Picture> pictures = FindPictures(arguments[1], arguments[0]);
	Drawings last = ReadLast(arguments[2]), drawings;
	std::vector<const Picture*> changed;
	for (const Picture& picture : pictures) {
		auto [place, isNew] = drawings.try_emplace(picture.print);
		if (auto known = last.find(picture.print); known != last.end())
			place->second = std::move(known->second), last.erase(known);
		else if (isNew) changed.push_back(&picture);
	}

	InParallel(changed.size(), [&](size_t i) {
		const Picture& picture = *changed[i];
		try {
			if (picture.path.find(' ') != std::string::npos) throw std::runtime_error("has a space in its name");
			drawings.at(picture.print) = Draw(picture.file);
		} catch (const std::exception& error) {
			std::cerr << picture.file.string() + ": error: " + error.what() + "\n";
		}
	});
	// The good ones are kept for the next time.
	size_t failed = std::erase_if(pictures, [&](auto& picture) { return drawings.at(picture.print).width == 0; });
	Write(pictures, drawings, arguments[2]);
	std::cout << pictures.size() << " pictures, " << changed.size() << " drawn anew\n";
	return failed ? 1 : 0;
}
