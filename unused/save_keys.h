#pragma once

// Short names for the fields of saves. Those that there are name their fields themselves.
namespace Kestrane::Fablion::SaveKeys {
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
} // namespace Kestrane::Fablion::SaveKeys
