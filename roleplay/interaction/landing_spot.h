#pragma once

#include "roleplay/interaction/surface.h"

namespace Kestrane::Fablion {

struct LandingSpot {
	Vector2 foot;         // the middle of its lower edge; in water its root
	int index = 0;        // among those on the surface: the later ones are drawn before it
	bool isFound = false; // by a finger
};

// Where on a surface a thing comes to stand. It asks one question: would a finger find it there, and would it seem to
// stand there? If not, it comes nearer, before what is in the way, until the answer is yes. If it never is, the thing
// stays where it was let go.
//
// In a place, where letGo is its root, it can't come nearer, but is drawn before what would hide it.
LandingSpot FindLandingSpot(FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there);

} // namespace Kestrane::Fablion
