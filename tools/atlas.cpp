// Turns the SVG pictures below a folder into pages of packed pixels, at build time:
//
//	atlas DATA_FOLDER OUTPUT_FOLDER
//
// writes page0.png, page1.png, ... (premultiplied alpha) and pictures.txt with one line a picture:
//
//	path page x y w h offsetX offsetY scale viewW viewH
//
// x y w h    the picture on its page, without its transparent border, in pixels from the top left
// offsetX/Y  where that part begins in the whole picture, in pixels
// scale      pixels for each unit of the picture
// viewW/H    the size of the whole picture (its view box), in its own units

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include <librsvg/rsvg.h>
#include <png.h>
#include <stb/stb_rect_pack.h>

namespace fs = std::filesystem;

const double kScale = 2; // screens are denser than the drawings
const int kPageSize = 4096;
const int kMargin = 2; // on each side of a picture, so that no neighbour shines in

struct Picture {
	fs::path file;
	std::string path;
	int page = 0, x = 0, y = 0, w = 0, h = 0;
	int offsetX = 0, offsetY = 0;
	double scale = kScale;
	double viewW = 0, viewH = 0;
	std::vector<uint32_t> pixels; // of the part that isn't transparent
};

struct Page {
	int w = 0, h = 0;
	std::vector<Picture*> pictures;
};

template <class Work> void InParallel(size_t count, Work work) {
	std::atomic<size_t> next = 0;
	std::vector<std::jthread> threads;
	for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
		threads.emplace_back([&] {
			for (size_t job; (job = next++) < count;) work(job);
		});
}

// Cairo keeps blue in the lowest byte, a page keeps red there.
uint32_t SwapRedAndBlue(uint32_t pixel) { return (pixel & 0xff00ff00) | (pixel & 0xff) << 16 | (pixel >> 16 & 0xff); }

void KeepVisiblePart(Picture& picture, const uint32_t* pixels, int stride, int width, int height) {
	int left = width, right = -1, top = height, bottom = -1;
	for (int y = 0; y < height; y++)
		for (int x = 0; x < width; x++) {
			if (!(pixels[y * stride + x] >> 24)) continue;
			left = std::min(left, x), right = std::max(right, x);
			top = std::min(top, y), bottom = y;
		}
	if (right < 0) left = right = top = bottom = 0; // an empty picture keeps one pixel

	picture.offsetX = left, picture.offsetY = top;
	picture.w = right - left + 1, picture.h = bottom - top + 1;
	picture.pixels.reserve(size_t(picture.w) * picture.h);
	for (int y = top; y <= bottom; y++)
		for (int x = left; x <= right; x++) picture.pixels.push_back(SwapRedAndBlue(pixels[y * stride + x]));
}

void Render(Picture& picture) {
	GError* error = nullptr;
	auto check = [&](bool good) {
		if (!good) throw std::runtime_error(error ? error->message : "can't be drawn");
	};
	std::unique_ptr<RsvgHandle, void (*)(void*)> svg(
		rsvg_handle_new_from_file(picture.file.c_str(), &error), g_object_unref);
	check(svg != nullptr);

	gboolean hasViewBox = false;
	RsvgRectangle viewBox;
	rsvg_handle_get_intrinsic_dimensions(svg.get(), nullptr, nullptr, nullptr, nullptr, &hasViewBox, &viewBox);
	if (!hasViewBox || !(viewBox.width > 0 && viewBox.height > 0)) throw std::runtime_error("has no view box");
	picture.viewW = viewBox.width, picture.viewH = viewBox.height;
	picture.scale = std::min(kScale, (kPageSize - 2 * kMargin) / std::max(viewBox.width, viewBox.height));

	int width = std::ceil(viewBox.width * picture.scale - 1e-6);
	int height = std::ceil(viewBox.height * picture.scale - 1e-6);
	std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
		cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
	std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(surface.get()), cairo_destroy);
	RsvgRectangle whole{0, 0, viewBox.width * picture.scale, viewBox.height * picture.scale};
	check(rsvg_handle_render_document(svg.get(), cairo.get(), &whole, &error));

	cairo_surface_flush(surface.get());
	KeepVisiblePart(picture, reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface.get())),
		cairo_image_surface_get_stride(surface.get()) / 4, width, height);
}

// A place loads only its own pages: what lies in one folder below "Sprites" shares them,
// and a background has a page to itself.
std::string PageGroup(const Picture& picture) {
	if (picture.w > kPageSize / 2 || picture.h > kPageSize / 2) return picture.path;
	return picture.path.substr(0, picture.path.find('/', picture.path.find('/') + 1));
}

void Pack(std::vector<Picture*> pictures, std::vector<Page>& pages) {
	while (!pictures.empty()) {
		std::vector<stbrp_rect> cells;
		double area = 0;
		int widest = 0;
		for (Picture* picture : pictures) {
			stbrp_rect cell{};
			cell.id = cells.size();
			cell.w = picture->w + 2 * kMargin, cell.h = picture->h + 2 * kMargin;
			cells.push_back(cell);
			area += double(cell.w) * cell.h;
			widest = std::max<int>(widest, cell.w);
		}
		int width = std::clamp<int>(std::sqrt(area * 1.1), widest, kPageSize);
		std::vector<stbrp_node> nodes(width);
		stbrp_context context;
		stbrp_init_target(&context, width, kPageSize, nodes.data(), nodes.size());
		stbrp_pack_rects(&context, cells.data(), cells.size());

		Page page;
		std::vector<Picture*> left;
		for (const stbrp_rect& cell : cells) {
			Picture* picture = pictures[cell.id];
			if (!cell.was_packed) {
				left.push_back(picture);
				continue;
			}
			picture->page = pages.size();
			picture->x = cell.x + kMargin, picture->y = cell.y + kMargin;
			page.w = std::max<int>(page.w, cell.x + cell.w), page.h = std::max<int>(page.h, cell.y + cell.h);
			page.pictures.push_back(picture);
		}
		pages.push_back(page);
		pictures = left;
	}
}

bool IsCutOff(const Picture& picture, int x, int y) {
	return (x < 0 && picture.offsetX == 0) || (y < 0 && picture.offsetY == 0) ||
		(x == picture.w && picture.offsetX + x >= picture.viewW * picture.scale) ||
		(y == picture.h && picture.offsetY + y >= picture.viewH * picture.scale);
}

// What the view box cuts off goes on for one pixel, or it would get a soft rim when the picture is drawn smoothed.
void Place(const Picture& picture, const Page& page, std::vector<uint32_t>& pixels) {
	for (int y = -1; y <= picture.h; y++)
		for (int x = -1; x <= picture.w; x++) {
			int fromX = std::clamp(x, 0, picture.w - 1), fromY = std::clamp(y, 0, picture.h - 1);
			uint32_t pixel = picture.pixels[size_t(fromY) * picture.w + fromX];
			bool outside = x != fromX || y != fromY;
			if (outside && (pixel >> 24 != 255 || !IsCutOff(picture, x, y))) continue;
			pixels[size_t(picture.y + y) * page.w + picture.x + x] = pixel;
		}
}

void WritePage(const Page& page, const fs::path& file) {
	std::vector<uint32_t> pixels(size_t(page.w) * page.h);
	for (const Picture* picture : page.pictures) Place(*picture, page, pixels);

	std::unique_ptr<FILE, int (*)(FILE*)> out(std::fopen(file.c_str(), "wb"), std::fclose);
	if (!out) throw std::runtime_error("can't be written");
	png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
	png_infop info = png_create_info_struct(png);
	png_init_io(png, out.get());
	png_set_IHDR(png, info, page.w, page.h, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
		PNG_FILTER_TYPE_DEFAULT);
	png_set_compression_level(png, 1);
	png_set_filter(png, 0, PNG_FILTER_NONE);
	png_write_info(png, info);
	for (int y = 0; y < page.h; y++) png_write_row(png, reinterpret_cast<png_bytep>(&pixels[size_t(y) * page.w]));
	png_write_end(png, info);
	png_destroy_write_struct(&png, &info);
}

std::vector<Picture> FindPictures(const fs::path& data) {
	std::vector<Picture> pictures;
	for (const auto& entry : fs::recursive_directory_iterator(data)) {
		if (entry.path().extension() != ".svg") continue;
		Picture picture;
		picture.file = entry.path();
		picture.path = fs::relative(entry.path(), data).replace_extension().generic_string();
		pictures.push_back(picture);
	}
	std::sort(pictures.begin(), pictures.end(), [](auto& a, auto& b) { return a.path < b.path; });
	return pictures;
}

void WriteIndex(const std::vector<Picture>& pictures, const fs::path& file) {
	std::ofstream out(file);
	out.precision(9);
	for (const Picture& p : pictures)
		out << p.path << ' ' << p.page << ' ' << p.x << ' ' << p.y << ' ' << p.w << ' ' << p.h << ' ' << p.offsetX
			<< ' ' << p.offsetY << ' ' << p.scale << ' ' << p.viewW << ' ' << p.viewH << '\n';
	if (!out.flush()) throw std::runtime_error(file.string() + " can't be written");
}

int main(int count, char** arguments) {
	if (count != 3) {
		std::cerr << "atlas DATA_FOLDER OUTPUT_FOLDER\n";
		return 2;
	}
	fs::path output = arguments[2];
	std::vector<Picture> pictures = FindPictures(arguments[1]);

	std::atomic<bool> failed = false;
	auto reportingErrors = [&](const fs::path& file, auto work) {
		try {
			work();
		} catch (const std::exception& error) {
			std::cerr << file.string() + ": error: " + error.what() + "\n";
			failed = true;
		}
	};
	InParallel(pictures.size(), [&](size_t i) {
		reportingErrors(pictures[i].file, [&] {
			if (pictures[i].path.find(' ') != std::string::npos) throw std::runtime_error("has a space in its name");
			Render(pictures[i]);
		});
	});
	if (failed) return 1;

	std::map<std::string, std::vector<Picture*>> groups;
	for (Picture& picture : pictures) groups[PageGroup(picture)].push_back(&picture);
	std::vector<Page> pages;
	for (auto& [name, group] : groups) Pack(group, pages);

	fs::create_directories(output);
	InParallel(pages.size(), [&](size_t i) {
		fs::path file = output / ("page" + std::to_string(i) + ".png");
		reportingErrors(file, [&] { WritePage(pages[i], file); });
	});
	if (failed) return 1;
	WriteIndex(pictures, output / "pictures.txt");
	std::cout << pictures.size() << " pictures on " << pages.size() << " pages\n";
}
