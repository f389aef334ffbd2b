#pragma once

// Quads on OpenGL ES 3, in as few calls as possible: they are gathered for a whole picture and painted at its end.

#include "engine/pages.h"
#include <tuple>

struct SDL_Window;

// How a quad meets the stencil. Each group of renderers with masks has a bit there while it is painted.
enum class Stencil : uint8_t { Ignored, Inside, Outside, Set, Clear };

struct Look {
	const Material* material = nullptr;
	Stencil stencil = Stencil::Ignored;
	uint8_t bits = 0;
	int clip = 0; // from Batch::AddClip
	bool operator==(const Look&) const = default;
};

class Batch {
public:
	static std::shared_ptr<Batch> For(SDL_Window* window); // none: a place without a screen, which all share
	~Batch();

	void ForgetPictures();                      // of data/: what is shown next is read again
	void Begin(Rect view, float pixelsPerUnit); // the part of the world that is seen
	int AddClip(int within, Rect area); // for looks that are cut to that part of another clip (0: the whole view)
	void Add(const Sprite& sprite, const Matrix& place, Color32 color, Look look = {}, const Rect* part = nullptr);
	void Add(const TexturePtr& texture, Rect uv, const Matrix& place, Rect area, Color32 color, Look look = {});
	void PaintWindow(Color background, bool isLost); // nothing when it shows that picture and hasn't lost it
	TexturePtr PaintPicture(Color background, int width, int height);

private:
	// Two corners in an object's own space, and what lies there of a texture (0 to 1).
	struct Quad {
		Vector2 from, to, uvFrom, uvTo;
	};
	struct Vertex {
		Vector2 at, uv;
		Color32 color;
		bool operator==(const Vertex&) const = default;
	};
	struct Call {
		unsigned texture;
		Look look;
		size_t end; // quads
		bool operator==(const Call&) const = default;
	};
	struct Program {
		unsigned id;
		int view, tint, waterLine, ground;
	};
	struct Kept; // a texture on the graphics card

	explicit Batch(SDL_Window* window);
	Program Build(const char* define);
	static Quad ToQuad(Rect area, Rect uv);
	static Quad PartOf(const Quad& all, Rect area);
	void Add(const TexturePtr& texture, const Quad& quad, const Matrix& place, Color32 color, const Look& look);
	bool IsSeen(const Quad& quad, const Matrix& place, const Look& look) const;
	void AddQuad(unsigned texture, const Quad& quad, const Matrix& place, Color32 color, const Look& look);
	unsigned IdOf(Texture& texture);
	void Upload(Texture& texture); // when it changed
	bool HasNewPaint() const;
	void MakeCurrent();
	void MakeCanvas(int width, int height);
	void Paint(Color background, int width, int height);
	void UploadQuads();
	void Use(const Look& look);
	void UseStencil(const Look& look);
	void UseClip(Rect area, int width, int height);

	SDL_Window* m_window;
	bool m_ownsWindow;
	void* m_context;
	Program m_plain, m_cutOut, m_water, m_silhouette;
	unsigned m_vertexArray = 0, m_vertexBuffer = 0, m_indexBuffer = 0;
	unsigned m_canvas = 0, m_canvasColor = 0, m_canvasStencil = 0; // to paint pictures into
	int m_canvasWidth = 0, m_canvasHeight = 0;
	size_t m_indexedQuads = 0;

	Rect m_view;
	float m_pixelsPerUnit = 1;
	std::vector<Vertex> m_vertices;
	std::vector<Call> m_calls;
	std::vector<Rect> m_clips;
	std::tuple<std::vector<Vertex>, std::vector<Call>, std::vector<Rect>, Color, int, int> m_shown; // by the window
	std::vector<TexturePtr> m_used; // stay until they were painted
	Pages m_pages;
	std::shared_ptr<std::vector<unsigned>> m_unused = std::make_shared<std::vector<unsigned>>(); // to be deleted
};
