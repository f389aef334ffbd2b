#pragma once

// For those who build locations. Nothing here has an effect on play.

#include "engine/draw.h"

namespace Kestrane::Fablion {

// An object that wants its collider to be seen. The developers' overlay asks all of them.
class ColliderOutline {
public:
	virtual ~ColliderOutline() = default;
	virtual std::vector<Vector2> Corners() const = 0; // in the world; none without a collider
	void Draw(Drawing& drawing) const;
};

// Unused so far: saves name their fields themselves.
namespace SaveKeys {
inline constexpr const char* Record = "rec";
inline constexpr const char* ProcessedRecord = "processed_rec";
inline constexpr const char* Temp = "temporary";
inline constexpr const char* PosX = "x";
inline constexpr const char* PosY = "y";
inline constexpr const char* IsActive = "active";
inline constexpr const char* Parent = "parent";
inline constexpr const char* ColliderArea = "collider_area";
inline constexpr const char* StickToOther = "stick_to_other";
inline constexpr const char* ArrayableKey = "array_key";
inline constexpr const char* ArrayableValue = "array_value";
inline constexpr const char* ArrayableSelectKey = "select_key";
inline constexpr const char* LastPlayedTween = "last_tween";
inline constexpr const char* PoolableRelease = "pool_release";
inline constexpr const char* TappableIndex = "tap_idx";
} // namespace SaveKeys

} // namespace Kestrane::Fablion
