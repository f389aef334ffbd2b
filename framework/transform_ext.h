#pragma once

// Reading and placing objects. A setter says what becomes of the coordinates that it isn't given.

#include "engine/object.h"

class Camera;
class RectTransform;

namespace Kestrane::TransformExt {

// What a measurement is divided by: mirrored counts like unmirrored, and something of no size like full size.
inline float ScaleAmount(float scale) { return scale == 0 ? 1 : std::fabs(scale); }

inline Vector3 Pos3(const SceneObject& t) { return t.Position(); }
inline Vector2 Pos(const SceneObject& t) { return t.Position().XY(); }
inline float X(const SceneObject& t) { return t.Position().x; }
inline float Y(const SceneObject& t) { return t.Position().y; }
inline float Z(const SceneObject& t) { return t.Position().z; }
SceneObject& SetPos(SceneObject& t, Vector2 pos); // keeps z
SceneObject& SetPos(SceneObject& t, float x, float y);
SceneObject& SetPos(SceneObject& t, Vector3 pos);
SceneObject& SetPos(SceneObject& t, const SceneObject& other);
SceneObject& SetPos(SceneObject& t, std::span<const float> pos); // x and y; keeps z
SceneObject& SetX(SceneObject& t, float x);
SceneObject& SetY(SceneObject& t, float y);
SceneObject& SetZ(SceneObject& t, float z);
SceneObject& AddX(SceneObject& t, float x);
SceneObject& AddY(SceneObject& t, float y);
SceneObject& AddZ(SceneObject& t, float z);

inline Vector2 LocalPos(const SceneObject& t) { return t.LocalPosition().XY(); }
SceneObject& SetLocalPos(SceneObject& t, Vector2 pos); // keeps z
SceneObject& SetLocalPos(SceneObject& t, float x, float y);
SceneObject& SetLocalPos(SceneObject& t, Vector3 pos);
SceneObject& SetLocalPos(SceneObject& t, std::span<const float> pos); // x and y; keeps z
SceneObject& SetLocalX(SceneObject& t, float x);
SceneObject& SetLocalY(SceneObject& t, float y);

float LocalRotation(const SceneObject& t); // above -180, at most 180
SceneObject& SetLocalRotation(SceneObject& t, float angle);
SceneObject& AddRotation(SceneObject& t, float delta);
SceneObject& SetRotation(SceneObject& t, float angle);
SceneObject& SetRotation(SceneObject& t, Vector3 eulerAngles); // only the turn about z shows

inline Vector2 GetScale(const SceneObject& t) { return t.LocalScale().XY(); }
SceneObject& Scale(SceneObject& t, Vector2 scale); // keeps z
SceneObject& Scale(SceneObject& t, float scale);
SceneObject& SetScale(SceneObject& t, Vector2 scale); // z becomes 1
SceneObject& SetScale(SceneObject& t, std::span<const float> scale);

// Stays where it is in the world; with keepOriginalRotation it stands straight in its new parent.
void SetParent(SceneObject& t, SceneObject* p, bool keepOriginalRotation);

// Names are compared without regard to case.
std::vector<SceneObject*> FindContains(const SceneObject& t, const std::string& name); // direct children
SceneObject* FindChildByNameContaining(const SceneObject& parent, const std::string& search);

template <class T> std::vector<T*> GetComponentInDirectChildren(const SceneObject& t) {
	std::vector<T*> found;
	for (size_t i = 0; i < t.ChildCount(); i++)
		if (T* component = t.Child(i).Get<T>()) found.push_back(component);
	return found;
}

template <class T> T* GetComponentThroughParent(const SceneObject& t, bool includeSelf) {
	const SceneObject* from = includeSelf ? &t : t.Parent();
	return from ? from->GetAbove<T>() : nullptr;
}

template <class T> std::vector<T*> GetComponentsThroughParent(const SceneObject& t) {
	std::vector<T*> found;
	for (const SceneObject* at = &t; at; at = at->Parent())
		if (T* component = at->Get<T>()) found.push_back(component);
	return found;
}

} // namespace Kestrane::TransformExt

namespace Kestrane::Vector2Ext {

inline Vector2Int ToVector2Int(Vector2 v) { return {int(v.x), int(v.y)}; }
inline Vector3 ToVector3(Vector2 v) { return {v.x, v.y, 0}; }
inline Vector2 Create(float f) { return {f, f}; }
inline Vector2 LerpWithOffset(Vector2 v, Vector2 other, float t, Vector2 offset) {
	return v + (other - v) * std::clamp(t, 0.0f, 1.0f) + offset;
}
inline bool IsZero(Vector2 v) { return std::floor(v.x) == 0 && std::floor(v.y) == 0; } // both in [0, 1)
inline bool IsApproximatelyZero(Vector2 v) { return Approximately(v.x, 0) && Approximately(v.y, 0); }
inline std::vector<float> ToFloats(Vector2 v) { return {v.x, v.y}; }
inline std::vector<float> ToListFloat(Vector2 v) { return ToFloats(v); }
Vector2 ClampVec2(Vector2 v, Vector2 min, Vector2 max);
inline bool IsEqual(Vector2 lhs, Vector2 rhs) { return Approximately(lhs.x, rhs.x) && Approximately(lhs.y, rhs.y); }
inline float Max(Vector2 v) { return std::max(v.x, v.y); }
inline Vector2 AspectRatio(Vector2 v, float maxSize) { return Max(v) > maxSize ? v * (maxSize / Max(v)) : v; }
inline Vector2 Mul(Vector2 v, Vector2 other) { return {v.x * other.x, v.y * other.y}; }
inline Vector2 Mul(Vector2 v, float value) { return v * value; }
inline Vector2 Add(Vector2 v, Vector2 other) { return v + other; }
inline Vector2 AddX(Vector2 v, float x) { return {v.x + x, v.y}; }
inline Vector2 AddY(Vector2 v, float y) { return {v.x, v.y + y}; }
inline Vector2 SetX(Vector2 v, float x) { return {x, v.y}; }
inline Vector2 SetY(Vector2 v, float y) { return {v.x, y}; }

// In the parent's own units; zero without a camera.
Vector2 ScreenToLocalPos(Vector2 screenPos, const RectTransform& parent, const Camera* camera);
Vector2 WorldToLocalPos(Vector3 worldPos, const RectTransform& parent, const Camera* camera);

} // namespace Kestrane::Vector2Ext

namespace Kestrane::Vector3Ext {

inline Vector2 ToVector2(Vector3 v) { return v.XY(); }
inline Vector3 SetX(Vector3 v, float x) { return {x, v.y, v.z}; }
inline Vector3 SetY(Vector3 v, float y) { return {v.x, y, v.z}; }
inline Vector3 SetZ(Vector3 v, float z) { return {v.x, v.y, z}; }
inline Vector3 AddX(Vector3 v, float x) { return {v.x + x, v.y, v.z}; }
inline Vector3 AddY(Vector3 v, float y) { return {v.x, v.y + y, v.z}; }
inline Vector3 AddZ(Vector3 v, float z) { return {v.x, v.y, v.z + z}; }
inline std::vector<float> ToFloats(Vector3 v) { return {v.x, v.y, v.z}; }

} // namespace Kestrane::Vector3Ext

namespace Kestrane::Vector2IntExt {

inline Vector2 ToVector2(Vector2Int v) { return {float(v.x), float(v.y)}; }
inline Vector2Int SetX(Vector2Int v, int x) { return {x, v.y}; }
inline Vector2Int SetY(Vector2Int v, int y) { return {v.x, y}; }
inline Vector2Int AddX(Vector2Int v, int x) { return {v.x + x, v.y}; }
inline Vector2Int AddY(Vector2Int v, int y) { return {v.x, v.y + y}; }
inline Vector2Int Flip(Vector2Int v) { return {v.y, v.x}; }

} // namespace Kestrane::Vector2IntExt
