#pragma once

#include "roleplay/ground/surface.h"

namespace Kestrane::Fablion {

// What a hand lets go falls straight down. What leaves its place by itself hops first, and looks farther about.
enum class Fall { Straight, WithHop };

struct LandingSpot {
	Vector2 foot;         // the middle of its lower edge; in water its root
	int index = 0;        // among those on the surface: the later ones are drawn in front of it
	bool isFound = false; // by a finger; of what hops off, that it hides nothing, too
	bool hidesFace = false;
	float rise = 0;                          // so high it lies on other things, behind the front of a basket or chest
	std::vector<Ref<FblObject>> buried = {}; // on a full board: hardly anything of them would look out
};

// The nearest spot on a surface where a finger finds the thing, where it seems to stand, and where it hides nothing:
// where it was let go, or nearer to the viewer, in front of what is in the way, or a little aside. What hops off goes
// as far aside as the surface reaches. If there is no such spot, the thing lies where it was let go.
//
// In a place, where letGo is its root, it can't move, but is drawn in front of what would hide it.
LandingSpot FindLandingSpot(
	FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there, Fall fall = Fall::Straight);

} // namespace Kestrane::Fablion
