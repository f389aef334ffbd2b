#pragma once

// Interface elements live in the same tree as everything else and are drawn by the same camera.

#include "engine/draw.h"
#include <optional>

// What a notch, round corners and the system's own bars take of the screen, in shares of its width and height.
struct Insets {
	float left = 0, bottom = 0, right = 0, top = 0;
	bool operator==(const Insets&) const = default;
};
inline Insets screenInsets;

// An interface element's rectangle: anchored in its parent's, the object's origin at its pivot. Units are those of the
// canvas, whose own scale turns them into world units. It decides the object's local position; whoever sets that
// instead changes the anchored position. With "keepsClear" it's anchored in what the screen's insets leave: for buttons
// and panels at the edges, whose parent fills the canvas.
class RectTransform : public Component {
public:
	// Fractions of the parent's rectangle, and of the own one.
	Vector2 AnchorMin() const { return m_anchorMin; }
	Vector2 AnchorMax() const { return m_anchorMax; }
	Vector2 Pivot() const { return m_pivot; }
	Vector2 AnchoredPosition() const; // the pivot's offset from the anchors' middle (weighted by the pivot)
	Vector2 SizeDelta() const { return m_sizeDelta; } // the size beyond the distance of the anchors
	Vector2 OffsetMin() const;                        // of the lower left corner from the lower left anchor
	Vector2 OffsetMax() const;
	Vector2 Size() const;
	Rect LocalRect() const; // in the object's own space
	void SetAnchors(Vector2 min, Vector2 max);
	void SetPivot(Vector2 pivot);
	void SetAnchoredPosition(Vector2 position);
	void SetSizeDelta(Vector2 size);
	void SetOffsetMin(Vector2 offset);
	void SetOffsetMax(Vector2 offset);
	std::vector<Vector3> WorldCorners() const; // lower left, upper left, upper right, lower right
	void Layout(); // takes its place anew after the parent's rectangle changed, and all below it

	void Authored(Fields& f) override;
	void Created() override;

private:
	Rect Around() const;         // the parent's rectangle, or what is left of it
	Vector2 AnchorPoint() const; // in the parent's own space
	void NoticeMove() const;
	void Place();

	Vector2 m_anchorMin{0.5f, 0.5f}, m_anchorMax{0.5f, 0.5f}, m_pivot{0.5f, 0.5f}, m_sizeDelta{100, 100};
	mutable Vector2 m_anchoredPosition;
	bool m_keepsClear = false;
	struct Placed {
		Ref<SceneObject> parent;
		Vector2 anchorPoint, position;
	};
	mutable std::optional<Placed> m_placed; // how the object was put into its place last
};

// The root of an interface: fills the main camera's view, whatever the screen's shape, and stays there. Brings its
// RectTransform when its author gave none.
class Canvas : public Component {
public:
	Vector2 referenceSize{1280, 720}; // the view is at least this large in canvas units, in both directions
	void Created() override;
	void Started() override { Fit(); }
	void LateStep(float) override { Fit(); }
	void Authored(Fields& f) override;

private:
	void Fit();
	Insets m_insets;
};

// Has a RectTransform. When its author gave none it brings one of its sprite's size, and "at" counts from the middle of
// what it lies on. The sprite fills the rectangle. A frame names the lines between which alone it is stretched, counted
// from the picture's upper left corner:
//
//	"Image": { "sprite": "Sprites/Interface/frame-panel", "stretchX": [70, 150], "stretchY": [70, 150] }
class Image : public Renderer {
public:
	SpritePtr sprite;
	Vector2 stretchX, stretchY;
	bool takesTouches = true;
	Vector2 NativeSize() const; // of the sprite, in canvas units: one for each unit of the picture
	void SetNativeSize();       // about the pivot
	Bounds WorldBounds() const override;
	void Created() override;
	void Authored(Fields& f) override;
};

// Common opacity and touchability of everything below.
class CanvasGroup : public Component {
public:
	float alpha = 1;
	bool interactable = true;
	bool blocksInput = true;                                                 // false: touches go through
	static bool Allows(const SceneObject& element, bool CanvasGroup::*what); // by all groups at and above it
	void Authored(Fields& f) override;
};

// Cuts everything at and below it to its rectangle: interface, sprites, sorting groups and what their masks show. What
// is cut away takes no touches.
class ClipArea : public Component {
public:
	static bool Shows(const SceneObject& element, Vector2 point); // by all areas at and above it
};

enum class PointerEvent { Down, Up, Click, BeginDrag, Drag, EndDrag };

struct PointerData {
	PointerEvent event;
	Vector2 position, delta, pressPosition; // screen pixels
	// Set by a handler of BeginDrag or Drag:
	class PointerHandler* handOver = nullptr; // that element gets a BeginDrag now, and the rest
	bool endDrag = false;                     // the drag is over, without an EndDrag
};

// A component that takes pointer events on its element. An event goes to the nearest element at or above the touched
// one that takes that kind, there to all that take it. Who was told Down is told Up, even when it was switched off in
// between.
class PointerHandler {
public:
	virtual ~PointerHandler() = default;
	virtual bool Takes(PointerEvent event) const = 0;
	virtual void OnPointer(PointerData& data) = 0;
};

// Pressed in the scene data: "press": [{ "target": "ScreenManager", "call": "ShowScreen", "with": "shop" }]
struct ButtonCall {
	Ref<Component> target;
	std::string call, with;
	void List(Fields& f) { f("target", target), f("call", call), f("with", with); }
};

// Shows its state by pictures that take the place of its image's own; each may be missing.
class Button : public Component, public PointerHandler {
public:
	bool interactable = true;
	bool isSelected = false;
	bool squeezes = true; // shrinks a little while it is held
	SpritePtr pressed, selected, disabled;
	std::vector<ButtonCall> press;
	std::vector<std::function<void()>> onClick;
	bool Takes(PointerEvent event) const override;
	void OnPointer(PointerData& data) override;
	void SwitchedOff() override { LetGo(); }
	void LateStep(float) override { ShowState(); }
	void Authored(Fields& f) override;

private:
	bool CanPress() const;
	void LetGo();
	void ShowState();
	Vector3 m_restScale, m_heldScale;
	bool m_isHeld = false;
	SpritePtr m_normal, m_shown; // the image's own picture, and the one that took its place
};

// Listeners by kind of event, added by code. A listener keeps the id it was added with.
class EventTrigger : public Component, public PointerHandler {
public:
	struct Listener {
		int id;
		std::function<void(PointerData&)> call;
	};
	struct Entry {
		PointerEvent event;
		std::vector<Listener> listeners;
	};
	std::vector<Entry> entries;
	bool Takes(PointerEvent event) const override;
	void OnPointer(PointerData& data) override;
};

// Turns the finger into pointer events, once a step. A drag begins 10 pixels (more on dense screens) from where the
// finger went down; from then on only the dragged element can still be clicked.
class Pointer {
public:
	void Step();
	bool IsOverInterface() const { return m_isOverInterface; } // the current touch began on an interface element
	SceneObject* Touched() const { return m_touched; }         // where the current touch began
	SceneObject* Dragged() const { return m_isDragging ? m_dragged.Get() : nullptr; }
	SceneObject* ElementAt(Vector2 screen) const; // the front-most that takes touches

private:
	void Press(Vector2 position);
	bool IsSecondClick(Vector2 position) const;
	void Move(Vector2 position);
	void Release(Vector2 position);
	void Drag(PointerEvent event, Vector2 position);
	PointerData Send(SceneObject* element, PointerEvent event, Vector2 position) const;

	bool m_isOverInterface = false, m_isDragging = false;
	Ref<SceneObject> m_touched;
	Ref<SceneObject> m_pressed, m_clicked, m_dragged; // who gets the touch's further events of each kind
	Vector2 m_pressPosition, m_last;
	Ref<SceneObject> m_lastClicked;
	double m_clickTime = -1; // the last one's
	Vector2 m_clickPosition;
};
