#pragma once

// What is drawn. Within a sorting group, entries (renderers without a nearer group, and nested groups) are drawn by
// order, ties by place in the tree.

#include "engine/object.h"
#include "engine/sprite.h"

enum class MaskInteraction { None, VisibleInside, VisibleOutside };
inline std::span<const char* const> NamesOf(MaskInteraction) {
	static const char* const names[] = {"None", "VisibleInside", "VisibleOutside"};
	return names;
}

// Everything with an order among its siblings.
class Renderer : public Component {
public:
	int order = 0;
	Color color;
	MaskInteraction mask = MaskInteraction::None;
	virtual Bounds WorldBounds() const = 0;
	bool IsBehind(const Renderer& other) const;    // drawn earlier
	bool IsInFrontOf(const SceneObject& group) const; // drawn later than that sorting group, and not in it
	void Authored(Fields& f) override;
};

class SpriteRenderer : public Renderer {
public:
	SpritePtr sprite;
	MaterialPtr material;                // none: painted plainly
	Bounds WorldBounds() const override; // of the whole picture, turned and scaled; a point without a sprite
	Cover CoverAt(Vector2 worldPoint) const;
	void Authored(Fields& f) override;
};

class SortingGroup : public Component {
public:
	int order = 0;
	void Authored(Fields& f) override;
};

// Limits renderers with a mask interaction below its nearest sorting group, nested groups included.
class SpriteMask : public Component {
public:
	SpritePtr sprite;
	bool limitsOthers = false; // it limits those without a mask interaction instead
	void Authored(Fields& f) override;
};

Bounds BoundsOf(const SceneObject& object, Rect area); // of a rectangle in the object's own space

enum class TextAlign { Left, Center, Right };
inline std::span<const char* const> NamesOf(TextAlign) {
	static const char* const names[] = {"Left", "Center", "Right"};
	return names;
}

// A text in the scene or, on an object with a RectTransform, in the interface (then it wraps to that rectangle).
// Arabic is joined and runs right to left; the text itself stays as written.
class Text : public Renderer {
public:
	std::string text;
	float size = 0.5f; // height of a line, in the object's own units
	float width = 0;   // wraps there; 0 doesn't wrap
	TextAlign align = TextAlign::Center;
	std::string language; // picks the letter shapes of "jp" and "ch"; may be empty
	Bounds WorldBounds() const override;
	void Authored(Fields& f) override;
};

// Screen points are pixels from the lower left corner; viewport points run from (0, 0) to (1, 1).
class Camera : public Component {
public:
	float orthographicSize = 5; // half the height of the view, in world units
	Color background{0.66f, 0.84f, 0.78f, 1};
	static Camera* Main(); // the first running one, or none
	Vector2 ViewSize() const;
	Vector3 ScreenToWorld(Vector2 screen) const; // z = 0
	Vector2 WorldToScreen(Vector3 world) const;
	Vector2 WorldToViewport(Vector3 world) const;
	Vector3 ViewportToWorld(Vector2 viewport) const;
	void Authored(Fields& f) override;
	void SwitchedOn() override;
	void SwitchedOff() override;
};

Vector2 ScreenSize(); // in pixels
void SetScreenSize(Vector2 size);

// Draws the current scene. Needs a window or, without a screen, makes its own place to draw in.
class Drawing {
public:
	Drawing(struct SDL_Window* window); // none: headless
	~Drawing();
	void Draw(bool isLost = false); // into the window, and shows it; not again unless the window lost it
	std::shared_ptr<Texture> Picture(int width = 0, int height = 0);       // what the camera sees; 0: the screen's size
	std::function<void(Drawing&)> overlay;                                 // drawn last, for developers
	void Line(Vector2 from, Vector2 to, Color color, float width = 0.03f); // in world units, for overlays
	void Write(const Text& text);                                          // of an object outside the scene

private:
	struct Body;
	Color Gather(float width, float height); // what the camera sees; answers its background
	std::unique_ptr<Body> m_body;
};
