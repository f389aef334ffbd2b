#include "framework/transform_ext.h"
#include "engine/interface.h"
#include "framework/number_ext.h"
#include "framework/string_ext.h"

namespace Kestrane::TransformExt {

SceneObject& SetPos(SceneObject& t, Vector2 pos) { return SetPos(t, Vector3(pos, t.Position().z)); }
SceneObject& SetPos(SceneObject& t, float x, float y) { return SetPos(t, Vector2{x, y}); }
SceneObject& SetPos(SceneObject& t, Vector3 pos) { return t.SetPosition(pos), t; }
SceneObject& SetPos(SceneObject& t, const SceneObject& other) { return SetPos(t, other.Position()); }
SceneObject& SetPos(SceneObject& t, std::span<const float> pos) { return SetPos(t, FloatExt::ToVector2(pos)); }
SceneObject& SetX(SceneObject& t, float x) { return SetPos(t, Vector3Ext::SetX(t.Position(), x)); }
SceneObject& SetY(SceneObject& t, float y) { return SetPos(t, Vector3Ext::SetY(t.Position(), y)); }
SceneObject& SetZ(SceneObject& t, float z) { return SetPos(t, Vector3Ext::SetZ(t.Position(), z)); }
SceneObject& AddX(SceneObject& t, float x) { return SetPos(t, Vector3Ext::AddX(t.Position(), x)); }
SceneObject& AddY(SceneObject& t, float y) { return SetPos(t, Vector3Ext::AddY(t.Position(), y)); }
SceneObject& AddZ(SceneObject& t, float z) { return SetPos(t, Vector3Ext::AddZ(t.Position(), z)); }

SceneObject& SetLocalPos(SceneObject& t, Vector2 pos) { return SetLocalPos(t, Vector3(pos, t.LocalPosition().z)); }
SceneObject& SetLocalPos(SceneObject& t, float x, float y) { return SetLocalPos(t, Vector2{x, y}); }
SceneObject& SetLocalPos(SceneObject& t, Vector3 pos) { return t.SetLocalPosition(pos), t; }
SceneObject& SetLocalPos(SceneObject& t, std::span<const float> pos) {
	return SetLocalPos(t, FloatExt::ToVector2(pos));
}
SceneObject& SetLocalX(SceneObject& t, float x) { return SetLocalPos(t, Vector3Ext::SetX(t.LocalPosition(), x)); }
SceneObject& SetLocalY(SceneObject& t, float y) { return SetLocalPos(t, Vector3Ext::SetY(t.LocalPosition(), y)); }

float LocalRotation(const SceneObject& t) { return FloatExt::WrapAngle(t.LocalAngle()); }
SceneObject& SetLocalRotation(SceneObject& t, float angle) { return t.SetLocalAngle(angle), t; }
SceneObject& AddRotation(SceneObject& t, float delta) { return SetLocalRotation(t, LocalRotation(t) + delta); }
SceneObject& SetRotation(SceneObject& t, float angle) { return t.SetAngle(angle), t; }
SceneObject& SetRotation(SceneObject& t, Vector3 eulerAngles) { return SetRotation(t, eulerAngles.z); }

SceneObject& Scale(SceneObject& t, Vector2 scale) { return t.SetLocalScale({scale, t.LocalScale().z}), t; }
SceneObject& Scale(SceneObject& t, float scale) { return Scale(t, Vector2{scale, scale}); }
SceneObject& SetScale(SceneObject& t, Vector2 scale) { return t.SetLocalScale({scale, 1}), t; }
SceneObject& SetScale(SceneObject& t, std::span<const float> scale) { return SetScale(t, FloatExt::ToVector2(scale)); }

void SetParent(SceneObject& t, SceneObject* p, bool keepOriginalRotation) {
	t.SetParent(p, Keep::World);
	if (keepOriginalRotation) t.SetLocalAngle(0);
}

static bool IsNameContaining(const SceneObject& t, const std::string& lowerCase) {
	return StringExt::ToLower(t.name).find(lowerCase) != std::string::npos;
}

std::vector<SceneObject*> FindContains(const SceneObject& t, const std::string& name) {
	std::vector<SceneObject*> found;
	for (size_t i = 0; i < t.ChildCount(); i++)
		if (IsNameContaining(t.Child(i), StringExt::ToLower(name))) found.push_back(&t.Child(i));
	return found;
}

SceneObject* FindChildByNameContaining(const SceneObject& parent, const std::string& search) {
	std::string lowerCase = StringExt::ToLower(search);
	for (size_t i = 0; i < parent.ChildCount(); i++) {
		SceneObject& child = parent.Child(i);
		if (IsNameContaining(child, lowerCase)) return &child;
		if (SceneObject* found = FindChildByNameContaining(child, lowerCase)) return found;
	}
	return nullptr;
}

} // namespace Kestrane::TransformExt

namespace Kestrane::Vector2Ext {

Vector2 ClampVec2(Vector2 v, Vector2 min, Vector2 max) {
	return {MathExtensions::Clamp(v.x, min.x, max.x), MathExtensions::Clamp(v.y, min.y, max.y)};
}

Vector2 ScreenToLocalPos(Vector2 screenPos, const RectTransform& parent, const Camera* camera) {
	return camera ? parent.Object().PointToLocal(camera->ScreenToWorld(screenPos).XY()) : Vector2();
}

Vector2 WorldToLocalPos(Vector3 worldPos, const RectTransform& parent, const Camera* camera) {
	return camera ? ScreenToLocalPos(camera->WorldToScreen(worldPos), parent, camera) : Vector2();
}

} // namespace Kestrane::Vector2Ext
