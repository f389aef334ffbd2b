#pragma once

// Rectangles of interface elements, and what the camera sees. Positions are anchored ones, in canvas units.

#include "engine/interface.h"

namespace Kestrane::RectTransformExtensions {

inline Vector2 Pos(const RectTransform& rt) { return rt.AnchoredPosition(); }
inline float X(const RectTransform& rt) { return Pos(rt).x; }
inline float Y(const RectTransform& rt) { return Pos(rt).y; }
void SetPos(RectTransform& rt, Vector2 pos);
void SetPos(RectTransform& rt, float x, float y);
void SetPos(RectTransform& rt, std::span<const float> pos);
void SetX(RectTransform& rt, float x);
void SetY(RectTransform& rt, float y);
void AddPos(RectTransform& rt, Vector2 offset);
void AddPosX(RectTransform& rt, float delta);
void AddPosY(RectTransform& rt, float delta);
void Clamp(RectTransform& rt, Vector2 min, Vector2 max);

// Distances from the anchors, inwards.
RectTransform& SetLeft(RectTransform& rt, float left);
RectTransform& SetBottom(RectTransform& rt, float bottom);
RectTransform& SetRight(RectTransform& rt, float right);
RectTransform& SetTop(RectTransform& rt, float top);
RectTransform& SetPivot(RectTransform& rt, Vector2 pivot);
RectTransform& Normalize(RectTransform& rt); // in its place, straight and unscaled
RectTransform& Stretch(RectTransform& rt);   // fills its parent

inline Vector2 Size(const RectTransform& rt) { return rt.Size(); }
Vector2 Size(const RectTransform& rt, bool shouldRound); // to two decimals
inline float Width(const RectTransform& rt) { return rt.Size().x; }
inline float Height(const RectTransform& rt) { return rt.Size().y; }
// The pivot stays where it is.
RectTransform& SetSize(RectTransform& rt, Vector2 newSize);
RectTransform& SetSize(RectTransform& rt, float width, float height);
RectTransform& SetSize(RectTransform& rt, const RectTransform& other);
RectTransform& SetSize(RectTransform& rt, Rect rect, bool ignorePos);
void SetWidth(RectTransform& rt, float w);
void SetHeight(RectTransform& rt, float h);
void AddWidth(RectTransform& rt, float w);
void MultiplySize(RectTransform& rt, float m);
void DivideSize(RectTransform& rt, float d);
void SetMaxSize(RectTransform& rt, float maxSize);          // the larger side at most, in proportion
void SetOneOfSize(RectTransform& rt, int idx, float value); // 0: width, 1: height
Vector2 AnchorFromSize(const RectTransform& rt, Vector2 anchor);
void Copy(RectTransform& rt, const RectTransform& other);

inline Vector2 Scale(const RectTransform& rt) { return rt.Object().LocalScale().XY(); }
void SetScale(RectTransform& rt, Vector2 scale); // z becomes 0
void SetScale(RectTransform& rt, float x, float y);
void SetScale(RectTransform& rt, float scale);
void SetScale(RectTransform& rt, std::span<const float> scale);
void SetScaleX(RectTransform& rt, float x);
void SetScaleY(RectTransform& rt, float y);
void SetDefaultScale(RectTransform& rt);
float Rotation(const RectTransform& rt); // above -180, at most 180
RectTransform& SetRotation(RectTransform& rt, float angle);
RectTransform& SetRotation(RectTransform& rt, Vector3 eulerAngles); // in the world
RectTransform& SetRotation(RectTransform& rt, std::span<const float> vals);
RectTransform& AddRotation(RectTransform& rt, float delta);
void RandomizeRotation(RectTransform& rt, float min, float max);

// The root is the topmost rectangle, the canvas.
Vector2 ScreenToAnchoredPos(const RectTransform& canvasRt, Vector2 screenPos); // from the canvas's middle
void SetFromScreenPos(RectTransform& rt, const RectTransform& canvasRt, Vector2 screenPos);
Vector2 GetScaledPos(const RectTransform& rt, Vector2 screenPos); // a way in pixels, in canvas units
void SetScaledPos(RectTransform& rt, Vector2 screenPos);          // moves it by that way
Vector2 CenterRootPoint(const RectTransform& rt); // the canvas's middle, from the screen's lower left corner
Vector2 OffsetToRoot(const RectTransform& rt);    // the anchored positions between this element and the root
Vector2 AnchoredPosFromRoot(const RectTransform& rt, Vector2 anchorMultiplier, Vector2 offset);
Vector2 PivotAgainstOther(const RectTransform& rt, const RectTransform& other); // 1 or -1 a direction
bool IsOutOfWidth(const RectTransform& rt);
bool IsOutOfHeight(const RectTransform& rt, Vector2 offsetPos);
bool IsOutOfScreen(const RectTransform& rt, int axis, float ofst, float& diff); // diff: how far it sticks out

Rect RectWorldPos(const RectTransform& rt);
bool Intersects(const RectTransform& rt1, const RectTransform& rt2);
bool IsPointInRect(const RectTransform& rt, Vector2 screenPos, const Camera& camera);
float Distance(const RectTransform& rt, const RectTransform& other);
int CountCornersVisibleFrom(const RectTransform& rt, const Camera& camera);
bool IsFullyVisibleFrom(const RectTransform& rt, const Camera& camera);
bool IsVisibleFrom(const RectTransform& rt, const Camera& camera);
Vector3 ScreenToWorldPos(const RectTransform& rt, Vector2 screenPos, const Camera* camera); // zero without a camera
Vector3 ScreenToLocalPos(const RectTransform& rt, Vector2 screenPos, const Camera* camera);

} // namespace Kestrane::RectTransformExtensions

namespace Kestrane::RectExt {

bool Intersects(Rect r1, Rect r2); // touching isn't enough

}

namespace Kestrane::BoundsExtensions {

bool Intersects(const Bounds& a, const Bounds& b); // touching is enough
bool IsVisibleFrom(const Bounds& bounds, const Camera& camera);

} // namespace Kestrane::BoundsExtensions

namespace Kestrane::CameraExtensions {

Bounds OrthoBounds(const Camera& camera);

}

namespace Kestrane::ScreenUtils {

inline float MinResolution() { return std::min(ScreenSize().x, ScreenSize().y); }
inline float MaxResolution() { return std::max(ScreenSize().x, ScreenSize().y); }

} // namespace Kestrane::ScreenUtils
