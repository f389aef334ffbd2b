#pragma once

#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// What is carried touches a place.
struct DragCollisionWithOtherData {
	Ref<FblMoveColliderPart> m_colliderPart1;
	Ref<FblPlaceColliderPart> m_colliderPart2;
	bool m_isTrigger = false;
	float m_needBottomDistance = 0;
};

// Which of the places that it touches takes what is let go there; none: it falls.
std::optional<DragCollisionWithOtherData> BestPlace(
	const std::vector<DragCollisionWithOtherData>& touched, FblObject& thing, Vector2 finger, Vector2 outOfBGOffset);

// Only there it's meant: a seat's area reaches from the floor to above their heads.
bool IsOnCushion(const SceneObject& place, Vector2 finger);

// The hand that takes what lies or lay in that one, so that it hides no face; none: it would in either.
FblPlaceColliderPart* HandFor(FblObject& thing, FblPlaceColliderPart& hand);

} // namespace Kestrane::Fablion
