#pragma once

// Plays as a child does, through touches alone. Tests call it from C++; a text says the same, a command a line:
//
//	wait 0.5
//	tap Lamp                                   # an object's name, or a path: Board/Bell
//	hold Bell 1.5
//	drag Ball to Shelf                         # the finger ends on the shelf's middle
//	drag Ball into PegPlace                    # the ball's own middle ends there
//	drag Ball onto Shelf/UpperLeft             # the ball's lower edge ends on the board's upper one
//	drag 640,360 to 900,360 in 0.4             # points of the picture, from its top left corner
//	tell Ball                                  # prints where it is
//	shot after-drop.png
//	background                                 # another app comes to the front, and goes again
//	film drop-                                 # from now on a picture every tenth of a second: drop-00.png, ...
//	film off
//
// What is out of view is reached by panning, or by holding the dragged thing at the edge. The game adds commands of its
// own, such as "leave Menu".

#include "engine/draw.h"
#include "engine/world.h"
#include <map>
#include <stdexcept>

struct PlayError : std::runtime_error {
	using std::runtime_error::runtime_error;
};

class PlayScript {
public:
	explicit PlayScript(World& world);
	~PlayScript();

	// Ends with a PlayError at the first command that can't be done, or that brought a problem to light.
	void Run(const std::string& text);

	// "What" and "where" are names, paths or points, as in a text.
	void Wait(float seconds);
	void Tap(const std::string& what);
	void Hold(const std::string& what, float seconds);
	enum class End { Finger, OwnMiddle, OwnFoot }; // what ends on the target: the foot on its upper edge
	void Drag(const std::string& what, const std::string& where, End end = End::Finger, float seconds = 0.4f);
	std::string Tell(const std::string& name) const;
	Vector2 WhereIs(const std::string& name) const { return FreePoint(Get(name)); } // in the picture, for a finger
	void Shot(const std::string& file);
	void Background();
	void Film(const std::string& file); // "off" ends it

	std::function<void()> step;     // one logic step; the world's own unless a window shows them
	Drawing* drawing = nullptr;     // takes the pictures; none: a place of its own
	Vector2 pictureSize{1280, 720}; // in which points count

	// What the game knows about its objects: whether a finger can touch a collider at all, which one it gets at a point
	// of the world, and the paths of the parts that hold an object's pictures and its touch area (empty: the object
	// itself).
	static std::function<bool(const Collider2D&)> takesTouches;
	static std::function<Collider2D*(Vector2)> touchedAt;
	static std::string picturesPath, touchAreaPath;

	// Further commands of the game by their first word; they get the rest of the line.
	static std::map<std::string, std::function<void(PlayScript&, const std::string&)>> commands;

private:
	void Obey(const std::string& line);
	void ObeyDrag(std::string rest);

	SceneObject* Find(const std::string& path) const;
	SceneObject& Get(const std::string& path) const;
	std::optional<Vector2> ReadPoint(const std::string& text) const;

	Collider2D* TouchArea(const SceneObject& object) const;
	std::optional<Bounds> Pictures(const SceneObject& object) const;
	Vector2 Middle(const SceneObject& object) const; // in the world
	Vector2 MiddleOnScreen(const SceneObject* object) const;
	SceneObject* TouchedAt(Vector2 screen) const;
	bool CanTouch(const SceneObject& object, Vector2 screen) const;
	Vector2 PointOn(const std::string& what); // where a finger can touch it
	Vector2 FreePoint(const SceneObject& object) const;

	void PanTo(Ref<SceneObject> object);
	Vector2 PointOfBackground(Vector2 way) const;
	void ScrollTo(Ref<SceneObject> target);
	void Follow(Ref<SceneObject> target);
	Vector2 WayTo(Ref<SceneObject> target, Ref<SceneObject> thing, End end) const;
	void BringTo(Ref<SceneObject> thing, Ref<SceneObject> target, End end);

	void Press(Vector2 point);
	void Move(Vector2 point);
	void Glide(Vector2 to, float seconds);
	void Release();

	World& m_world;
	Vector2 m_finger;
	std::unique_ptr<Drawing> m_ownDrawing;
	std::function<void()> m_unfilmedStep; // while a film is made
};
