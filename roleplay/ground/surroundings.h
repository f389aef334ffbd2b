#pragma once

#include "engine/draw.h"
#include "roleplay/ground/landing_spot.h"
#include <limits>

namespace Kestrane::Fablion {

// A picture, and the box around it: most points are outside.
struct SeenPicture {
	const SpriteRenderer* picture;
	Bounds box;
	Vector2 way = {}; // that it still has to fall
	bool IsAt(Vector2 point, Cover least) const;
};

// How much of something is seen: 64 points are asked, all over its box.
struct Sight {
	std::vector<Vector2> seen;
	size_t all = 0; // where it isn't transparent
	Vector2 size;   // of the box

	bool IsFound(size_t points, bool canBeUncovered) const; // by a finger
};
std::array<Vector2, 64> PointsOf(Vector2 middle, Vector2 size);
std::vector<Vector2> FaceOf(const FblObject& person); // eyes and mouth, seen from the root; none: it's a thing

// As they are now, wherever each is.
bool IsBehindPeopleOn(const FblObject& seat, const FblObject& thing);
bool HidesFaceOf(const FblObject& cover, const FblObject& person);
// Lying there it would stick out of the cabin around its holder, and most of it wouldn't be drawn.
bool IsCutOff(const FblObject& thing, Vector2 rest, const SceneObject& holder);

// Who or what is around, with all that it holds, and where it will have come to rest.
struct Neighbour {
	static constexpr int BehindAll = -1, InFrontOfAll = std::numeric_limits<int>::max();

	int index = 0;               // among those on the surface
	FblObject* object = nullptr; // none: it stands nowhere
	std::optional<float> foot;   // none: nothing hangs in the air in front of it
	Vector2 way;                 // that it still has to fall
	Bounds box;                  // of itself
	std::vector<Vector2> face;
	std::vector<Vector2> usedAt;                     // the newcomer is a tool, and was just used there
	bool canBeMovedAway = false, isToBeSeen = false; // though it can't
	bool isShutIn = false;                           // and seen once a door opens
	std::vector<SeenPicture> pictures;
	float left = 0, right = 0;  // of all pictures
	std::optional<Sight> sight; // once it was asked for

	bool IsAt(Vector2 point, Cover least = Cover::Opaque) const;
	void Add(const SpriteRenderer& picture, const Bounds& box);
};

// All that is seen where something comes to lie: on that surface, in front of it and, of a floor, behind it.
class Surroundings {
public:
	Surroundings(const FblObject& newcomer, const FblUnmoveColliderPart& there, Fall fall, float left, float right);

	std::vector<Neighbour> all;   // from the farthest to the nearest
	std::vector<SeenPicture> rim; // the front of the basket that it comes into, and the heap before it in a chest
	const Neighbour* CoverAt(Vector2 point, int index) const;  // the farthest from there on
	const Sight& SightOf(Neighbour& other) const;              // before the newcomer is there
	static bool IsInChest(const FblUnmoveColliderPart& there); // things lie there on a heap

private:
	void AddAllBehind(const SceneObject& object, bool isInHand);
	void AddBehindBoard(const SceneObject& furniture, Fall fall);
	void AddSitters(const FblObject& furniture, int index);
	void AddWithGuests(const SceneObject& child, int index);
	void Add(const SceneObject& child, int index);
	bool IsBehindDoor(const FblObject& object, Vector2 face) const;
	void AddButton(const SpriteRenderer& picture, int index);
	void AddForeground(const SceneObject* chest);

	const FblObject& m_newcomer;
	const SceneObject& m_surface;
	float m_left, m_right; // what is farther aside doesn't count
};

} // namespace Kestrane::Fablion
