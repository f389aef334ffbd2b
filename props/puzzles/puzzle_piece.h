#pragma once

#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// Lets a piece into the places whose names begin like that, onto their middle.
inline void FitInto(FblObject& piece, const std::string& places, const std::string& event, const std::string& sticked) {
	auto* mover = piece.GetFblComponent<FblMoveCollider>();
	auto* stickable = piece.GetFblComponent<FblStickableCore>();
	FblMoveColliderPart* part = mover ? mover->m_moveCollideableData.m_moveColliderPart.Get() : nullptr;
	if (!part || !stickable) return;
	mover->m_collisionTriggers.emplace_back(
		part->Object().name, places, event, ComparisonType::StartsWith, "", 0.0f, false);
	stickable->m_stickEvs.emplace_back(
		event + "_submit", sticked, Vector2(), 0.0f, StickMode::ObjectCenterToParent, false);
}

} // namespace Kestrane::Fablion
