#include "engine/batch.h"
#include <cstddef>
#include <GLES3/gl3.h>
#include <SDL.h>
#include <stdexcept>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

const char* const VertexShader = R"(#version 300 es
uniform vec4 view; // its middle, and what turns world units into half pictures
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out highp vec2 spot;
out highp float height;
out lowp vec4 paint;
void main() {
	gl_Position = vec4((at - view.xy) * view.zw, 0.0, 1.0);
	spot = uv;
	height = at.y;
	paint = vec4(color.rgb * color.a, color.a);
}
)";

// A little more of the finer level than is usual: drawn pictures have soft contours of their own.
const char* const FragmentShader = R"(
precision highp float;
uniform sampler2D picture;
uniform vec4 tint;
uniform float waterLine;
uniform float ground;
in highp vec2 spot;
in highp float height;
in lowp vec4 paint;
out vec4 result;
void main() {
	result = texture(picture, spot, -0.5);
#ifdef CUT_OUT
	if (result.a < 0.5) discard; // or the whole rectangle would be a mask
#endif
#ifdef SILHOUETTE
	result = vec4(result.a);
#endif
	result *= paint;
#ifdef WATER
	if (height < waterLine) {
		result.rgb = mix(result.rgb, tint.rgb * result.a, 0.55 * tint.a);
		result *= smoothstep(ground, ground + 0.3, height);
	}
#endif
}
)";

unsigned Compile(unsigned kind, const std::string& text) {
	unsigned shader = glCreateShader(kind);
	const char* start = text.c_str();
	glShaderSource(shader, 1, &start, nullptr);
	glCompileShader(shader);
	int good = 0;
	glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
	if (good) return shader;
	char message[1000] = {};
	glGetShaderInfoLog(shader, sizeof message, nullptr, message);
	throw std::runtime_error(std::string("a shader doesn't compile: ") + message);
}

void SetFilter(int smaller) {
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smaller);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
	glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

} // namespace

// Outlives neither its texture nor, in effect, the batch: what is left over is deleted before the next picture.
struct Batch::Kept {
	unsigned id;
	std::shared_ptr<std::vector<unsigned>> unused;
	Kept(unsigned id, std::shared_ptr<std::vector<unsigned>> unused) : id(id), unused(std::move(unused)) {}
	~Kept() { unused->push_back(id); }
};

// ---- The place to paint

std::shared_ptr<Batch> Batch::For(SDL_Window* window) {
	if (window) return std::shared_ptr<Batch>(new Batch(window));
	// Pictures are uploaded once for all tests. It's never deleted: at the end the driver may be gone before it.
	static auto* withoutScreen = new std::shared_ptr<Batch>(new Batch(nullptr));
	return *withoutScreen;
}

Batch::Batch(SDL_Window* window) : m_window(window), m_ownsWindow(!window) {
#ifdef __GLIBC__
	mallopt(M_MMAP_THRESHOLD, 4 << 20); // or the textures of drivers without a graphics card are never given back
	mallopt(M_TRIM_THRESHOLD, 5 << 20); // or each picture's memory is fetched anew
#endif
	if (m_ownsWindow) {
		SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
		SDL_InitSubSystem(SDL_INIT_VIDEO);
		SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
		SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
		SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
		m_window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
	}
	m_context = m_window ? SDL_GL_CreateContext(m_window) : nullptr;
	if (!m_context) throw std::runtime_error(std::string("can't draw: ") + SDL_GetError());
	SDL_GL_SetSwapInterval(1);

	m_plain = Build("");
	m_cutOut = Build("#define CUT_OUT\n");
	m_water = Build("#define WATER\n");
	m_silhouette = Build("#define SILHOUETTE\n");
	glGenVertexArrays(1, &m_vertexArray);
	glBindVertexArray(m_vertexArray);
	glGenBuffers(1, &m_vertexBuffer);
	glGenBuffers(1, &m_indexBuffer);
	glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
	glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indexBuffer);
	auto part = [](unsigned place, int count, unsigned kind, size_t offset) {
		glEnableVertexAttribArray(place);
		glVertexAttribPointer(
			place, count, kind, kind == GL_UNSIGNED_BYTE, sizeof(Vertex), reinterpret_cast<const void*>(offset));
	};
	part(0, 2, GL_FLOAT, offsetof(Vertex, at));
	part(1, 2, GL_FLOAT, offsetof(Vertex, uv));
	part(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
}

Batch::~Batch() {
	SDL_GL_DeleteContext(m_context); // and all that was made in it
	if (m_ownsWindow) SDL_DestroyWindow(m_window);
}

Batch::Program Batch::Build(const char* define) {
	unsigned id = glCreateProgram();
	glAttachShader(id, Compile(GL_VERTEX_SHADER, VertexShader));
	glAttachShader(id, Compile(GL_FRAGMENT_SHADER, std::string("#version 300 es\n") + define + FragmentShader));
	glLinkProgram(id);
	auto place = [&](const char* name) { return glGetUniformLocation(id, name); };
	return {id, place("view"), place("tint"), place("waterLine"), place("ground")};
}

void Batch::MakeCurrent() {
	if (SDL_GL_GetCurrentContext() != m_context) SDL_GL_MakeCurrent(m_window, m_context);
}

void Batch::MakeCanvas(int width, int height) {
	if (!m_canvas) {
		glGenFramebuffers(1, &m_canvas);
		glGenRenderbuffers(1, &m_canvasColor);
		glGenRenderbuffers(1, &m_canvasStencil);
	}
	glBindFramebuffer(GL_FRAMEBUFFER, m_canvas);
	if (width == m_canvasWidth && height == m_canvasHeight) return;
	m_canvasWidth = width, m_canvasHeight = height;
	glBindRenderbuffer(GL_RENDERBUFFER, m_canvasColor);
	glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
	glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_canvasColor);
	glBindRenderbuffer(GL_RENDERBUFFER, m_canvasStencil);
	glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
	glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_canvasStencil);
}

// ---- Textures

unsigned Batch::IdOf(Texture& texture) {
	auto* kept = static_cast<Kept*>(texture.gpu.get());
	if (kept && kept->unused == m_unused) return kept->id;
	unsigned id; // a new one, also when it was painted in a window that is gone
	glGenTextures(1, &id);
	texture.gpu = std::make_shared<Kept>(id, m_unused);
	texture.changed = true;
	return id;
}

void Batch::Upload(Texture& texture) {
	if (!texture.changed) return;
	std::vector<Color32> premultiplied = texture.pixels;
	for (Color32& p : premultiplied) {
		if (p.a == 255) continue;
		auto times = [&](int value) { return uint8_t((value * p.a + 127) / 255); };
		p = {times(p.r), times(p.g), times(p.b), p.a};
	}
	glBindTexture(GL_TEXTURE_2D, IdOf(texture));
	glTexImage2D(
		GL_TEXTURE_2D, 0, GL_RGBA8, texture.width, texture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, premultiplied.data());
	SetFilter(GL_LINEAR);
	texture.changed = false;
}

// ---- Quads

Batch::Quad Batch::ToQuad(Rect area, Rect uv) {
	return {{area.x, area.y}, {area.x + area.width, area.y + area.height}, {uv.x, uv.y},
		{uv.x + uv.width, uv.y + uv.height}};
}

Batch::Quad Batch::PartOf(const Quad& all, Rect area) {
	Quad part = all;
	part.from = {std::max(all.from.x, area.x), std::max(all.from.y, area.y)};
	part.to = {std::min(all.to.x, area.x + area.width), std::min(all.to.y, area.y + area.height)};
	Vector2 size = all.to - all.from, source = all.uvTo - all.uvFrom;
	auto toSource = [&](Vector2 at) {
		return all.uvFrom + Vector2{(at.x - all.from.x) * source.x / size.x, (at.y - all.from.y) * source.y / size.y};
	};
	part.uvFrom = toSource(part.from), part.uvTo = toSource(part.to);
	return part;
}

void Batch::ForgetPictures() {
	MakeCurrent();
	m_pages.Forget();
}

void Batch::Begin(Rect view, float pixelsPerUnit) {
	MakeCurrent();
	glDeleteTextures(int(m_unused->size()), m_unused->data());
	m_unused->clear();
	m_pages.Begin();
	m_view = view;
	m_pixelsPerUnit = pixelsPerUnit;
	m_clips = {view};
	m_vertices.clear();
	m_calls.clear();
	m_used.clear();
}

int Batch::AddClip(int within, Rect area) {
	m_clips.push_back(Overlap(m_clips[within], area));
	return int(m_clips.size()) - 1;
}

void Batch::Add(const Sprite& sprite, const Matrix& place, Color32 color, Look look, const Rect* part) {
	auto cut = [&](Quad quad) { return part ? PartOf(quad, *part) : quad; };
	if (sprite.texture) return Add(sprite.texture, cut(ToQuad(sprite.visible, {0, 0, 1, 1})), place, color, look);
	// Half the size will do where about two of the picture's 120 pixels a unit come together in one of the screen.
	float scale = std::max(std::hypot(place.xx, place.xy), std::hypot(place.yx, place.yy));
	bool isSmall = scale * m_pixelsPerUnit < 120 / 1.8f;
	for (const Piece& piece : sprite.pieces) {
		if (!IsSeen({piece.from, piece.to, {}, {}}, place, look)) continue;
		const Pages::Place* page = m_pages.Show(piece, isSmall);
		if (page) AddQuad(page->texture, cut({piece.from, piece.to, page->from, page->to}), place, color, look);
	}
}

void Batch::Add(const TexturePtr& texture, Rect uv, const Matrix& place, Rect area, Color32 color, Look look) {
	Add(texture, ToQuad(area, uv), place, color, look);
}

void Batch::Add(const TexturePtr& texture, const Quad& quad, const Matrix& place, Color32 color, const Look& look) {
	if (!IsSeen(quad, place, look)) return;
	if (m_used.empty() || m_used.back() != texture) m_used.push_back(texture);
	AddQuad(IdOf(*texture), quad, place, color, look);
}

// Most of a location lies outside the view.
bool Batch::IsSeen(const Quad& quad, const Matrix& place, const Look& look) const {
	Vector2 middle = place.Apply((quad.from + quad.to) / 2), half = (quad.to - quad.from) / 2;
	float reachX = std::fabs(place.xx * half.x) + std::fabs(place.yx * half.y);
	float reachY = std::fabs(place.xy * half.x) + std::fabs(place.yy * half.y);
	Rect seen = m_clips[look.clip];
	return middle.x + reachX >= seen.x && middle.x - reachX <= seen.x + seen.width && middle.y + reachY >= seen.y &&
		middle.y - reachY <= seen.y + seen.height;
}

void Batch::AddQuad(unsigned texture, const Quad& quad, const Matrix& place, Color32 color, const Look& look) {
	auto [from, to, uvFrom, uvTo] = quad;
	if (from.x >= to.x || from.y >= to.y) return;
	m_vertices.push_back({place.Apply(from), uvFrom, color});
	m_vertices.push_back({place.Apply({to.x, from.y}), {uvTo.x, uvFrom.y}, color});
	m_vertices.push_back({place.Apply(to), uvTo, color});
	m_vertices.push_back({place.Apply({from.x, to.y}), {uvFrom.x, uvTo.y}, color});
	if (m_calls.empty() || m_calls.back().texture != texture || m_calls.back().look != look)
		m_calls.push_back({texture, look, 0});
	m_calls.back().end = m_vertices.size() / 4;
}

void Batch::UploadQuads() {
	glBindVertexArray(m_vertexArray);
	glBindBuffer(GL_ARRAY_BUFFER, m_vertexBuffer);
	glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_vertices.size() * sizeof(Vertex)), m_vertices.data(), GL_STREAM_DRAW);
	if (m_indexedQuads * 4 >= m_vertices.size()) return;
	m_indexedQuads = m_vertices.size() / 2; // twice as many, for the pictures to come
	std::vector<uint32_t> indices;
	for (uint32_t quad = 0; quad < m_indexedQuads; quad++)
		for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(quad * 4 + corner);
	glBufferData(
		GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(), GL_STATIC_DRAW);
}

// ---- Painting

void Batch::Paint(Color background, int width, int height) {
	for (auto& texture : m_used) Upload(*texture);
	m_pages.Read();
	UploadQuads();
	glViewport(0, 0, width, height);
	glColorMask(true, true, true, true);
	glStencilMask(0xff);
	glClearColor(background.r, background.g, background.b, 1);
	glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
	glEnable(GL_BLEND);
	glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
	for (const Program& program : {m_plain, m_cutOut, m_water, m_silhouette}) {
		glUseProgram(program.id);
		glUniform4f(program.view, m_view.x + m_view.width / 2, m_view.y + m_view.height / 2, 2 / m_view.width,
			2 / m_view.height);
	}
	size_t start = 0;
	const Look* last = nullptr;
	glEnable(GL_SCISSOR_TEST);
	for (const Call& call : m_calls) {
		if (!last || *last != call.look) Use(call.look);
		if (!last || last->clip != call.look.clip) UseClip(m_clips[call.look.clip], width, height);
		last = &call.look;
		glBindTexture(GL_TEXTURE_2D, call.texture);
		glDrawElements(GL_TRIANGLES, int(call.end - start) * 6, GL_UNSIGNED_INT,
			reinterpret_cast<const void*>(start * 6 * sizeof(uint32_t)));
		start = call.end;
	}
	glDisable(GL_SCISSOR_TEST);
}

void Batch::UseClip(Rect area, int width, int height) {
	auto pixel = [](float world, float start, float length, int pixels) {
		return int(std::lround((world - start) / length * float(pixels)));
	};
	int x = pixel(area.x, m_view.x, m_view.width, width), y = pixel(area.y, m_view.y, m_view.height, height);
	int right = pixel(area.x + area.width, m_view.x, m_view.width, width);
	int top = pixel(area.y + area.height, m_view.y, m_view.height, height);
	glScissor(x, y, right - x, top - y);
}

void Batch::Use(const Look& look) {
	UseStencil(look);
	const Material* material = look.material;
	if (look.stencil == Stencil::Set) return glUseProgram(m_cutOut.id);
	if (!material || material->kind == Material::Default || look.stencil == Stencil::Clear)
		return glUseProgram(m_plain.id);
	if (material->kind == Material::Silhouette) return glUseProgram(m_silhouette.id);
	glUseProgram(m_water.id);
	Color tint = ToColor(ToColor32(material->color));
	glUniform4f(m_water.tint, tint.r, tint.g, tint.b, tint.a);
	glUniform1f(m_water.waterLine, material->kind == Material::DeepWater ? 1e30f : material->point.y);
	glUniform1f(m_water.ground, material->ground);
}

void Batch::UseStencil(const Look& look) {
	bool writes = look.stencil == Stencil::Set || look.stencil == Stencil::Clear;
	glColorMask(!writes, !writes, !writes, !writes);
	if (look.stencil == Stencil::Ignored) return glDisable(GL_STENCIL_TEST);
	glEnable(GL_STENCIL_TEST);
	glStencilMask(writes ? look.bits : 0);
	glStencilOp(GL_KEEP, GL_KEEP, writes ? GL_REPLACE : GL_KEEP);
	if (writes) glStencilFunc(GL_ALWAYS, look.stencil == Stencil::Set ? 0xff : 0, 0xff);
	else glStencilFunc(look.stencil == Stencil::Inside ? GL_NOTEQUAL : GL_EQUAL, 0, look.bits);
}

// What may look different though it's the same quads.
bool Batch::HasNewPaint() const {
	auto isChanged = [](const TexturePtr& texture) { return texture->changed; };
	auto isWater = [](const Call& call) {
		return call.look.material && call.look.material->kind != Material::Silhouette;
	};
	return m_pages.HasNew() || std::ranges::any_of(m_used, isChanged) || std::ranges::any_of(m_calls, isWater);
}

void Batch::PaintWindow(Color background, bool isLost) {
	int width, height;
	SDL_GL_GetDrawableSize(m_window, &width, &height);
	auto picture = std::tie(m_vertices, m_calls, m_clips, background, width, height);
	if (picture == m_shown && !isLost && !HasNewPaint()) return;
	m_shown = picture;
	glBindFramebuffer(GL_FRAMEBUFFER, 0);
	Paint(background, width, height);
	SDL_GL_SwapWindow(m_window);
}

TexturePtr Batch::PaintPicture(Color background, int width, int height) {
	MakeCanvas(width, height);
	Paint(background, width, height);
	auto picture = std::make_shared<Texture>(width, height);
	glPixelStorei(GL_PACK_ALIGNMENT, 1);
	glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture->pixels.data());
	for (Color32& pixel : picture->pixels) pixel.a = 255;
	return picture;
}
