/*
 * Moves, sizes, scales and turns UI rects, and tests where they lie against their root, the screen
 * and each other. Most setters end in one call per property, so a change of a single axis reads
 * the other one back and writes both. The root is the topmost rect in an unbroken chain of parents
 * with rects. Tests against the root add up anchored positions and so expect rects anchored and
 * pivoted at the centre, without scale or turn in between; tests in the world use corners or
 * scaled sizes instead.
 */
#include "framework/rect_ext.h"
#include "framework/number_ext.h"
#include "framework/transform_ext.h"

namespace Kestrane::RectTransformExtensions {

void SetPos(RectTransform& rt, Vector2 pos) { rt.SetAnchoredPosition(pos); }
void SetPos(RectTransform& rt, float x, float y) { SetPos(rt, Vector2{x, y}); }
// One value sets x and puts y to 0; an empty span isn't allowed.
void SetPos(RectTransform& rt, std::span<const float> pos) { SetPos(rt, FloatExt::ToVector2(pos)); }
void SetX(RectTransform& rt, float x) { SetPos(rt, x, Y(rt)); }
void SetY(RectTransform& rt, float y) { SetPos(rt, X(rt), y); }
void AddPos(RectTransform& rt, Vector2 offset) { SetPos(rt, Pos(rt) + offset); }
void AddPosX(RectTransform& rt, float delta) { AddPos(rt, {delta, 0}); }
void AddPosY(RectTransform& rt, float delta) { AddPos(rt, {0, delta}); }
// Limits the anchored position only, so the rect's edges may still reach past min and max.
void Clamp(RectTransform& rt, Vector2 min, Vector2 max) { SetPos(rt, Vector2Ext::ClampVec2(Pos(rt), min, max)); }

RectTransform& SetLeft(RectTransform& rt, float left) { return rt.SetOffsetMin({left, rt.OffsetMin().y}), rt; }
RectTransform& SetBottom(RectTransform& rt, float bottom) { return rt.SetOffsetMin({rt.OffsetMin().x, bottom}), rt; }
// Right and top are insets, counted inwards from the anchors, while the offset grows outwards;
// hence the minus. A right of 10 puts the edge 10 to the left of the anchor.
RectTransform& SetRight(RectTransform& rt, float right) { return rt.SetOffsetMax({-right, rt.OffsetMax().y}), rt; }
RectTransform& SetTop(RectTransform& rt, float top) { return rt.SetOffsetMax({rt.OffsetMax().x, -top}), rt; }
RectTransform& SetPivot(RectTransform& rt, Vector2 pivot) { return rt.SetPivot(pivot), rt; }

// Puts position, scale and local rotation back; size, anchors and pivot stay.
RectTransform& Normalize(RectTransform& rt) {
	SetPos(rt, Vector2());
	SetDefaultScale(rt);
	return SetRotation(rt, 0);
}

RectTransform& Stretch(RectTransform& rt) {
	// The anchors go to the parent's corners first, so that the zero offsets then mean no margin
	// and the rect follows the parent's size.
	rt.SetAnchors({0, 0}, {1, 1});
	rt.SetPivot({0.5f, 0.5f});
	rt.SetOffsetMin({});
	rt.SetOffsetMax({});
	return rt;
}

Vector2 Size(const RectTransform& rt, bool shouldRound) {
	Vector2 size = rt.Size();
	// Rounded to two decimals, halves to the even neighbour.
	return shouldRound ? Vector2{FloatExt::Round(size.x, 2), FloatExt::Round(size.y, 2)} : size;
}

RectTransform& SetSize(RectTransform& rt, Vector2 newSize) {
	// The growth is shared out by the pivot, so that the pivot point stays in place. From 100 to
	// 120 wide with a pivot of 0.5, the left offset drops by 10 and the right one rises by 10;
	// with a pivot of 0 all 20 go to the right. Works for stretched rects too, as only offsets
	// change.
	Vector2 grown = newSize - rt.Size(), pivot = rt.Pivot();
	Vector2 min = rt.OffsetMin() - Vector2Ext::Mul(grown, pivot);
	Vector2 max = rt.OffsetMax() + Vector2Ext::Mul(grown, Vector2{1, 1} - pivot);
	// Both offsets were worked out before the first is written, because writing one already
	// changes the size.
	rt.SetOffsetMin(min);
	rt.SetOffsetMax(max);
	return rt;
}

RectTransform& SetSize(RectTransform& rt, float width, float height) { return SetSize(rt, Vector2{width, height}); }
RectTransform& SetSize(RectTransform& rt, const RectTransform& other) { return SetSize(rt, other.Size()); }
RectTransform& SetSize(RectTransform& rt, Rect rect, bool ignorePos) {
	// The rect's x and y become the anchored position, which is where the pivot goes, not a
	// corner.
	if (!ignorePos) SetPos(rt, rect.x, rect.y);
	return SetSize(rt, rect.width, rect.height);
}

void SetWidth(RectTransform& rt, float w) { SetSize(rt, w, Height(rt)); }
void SetHeight(RectTransform& rt, float h) { SetSize(rt, Width(rt), h); }
void AddWidth(RectTransform& rt, float w) { SetWidth(rt, Width(rt) + w); }
void MultiplySize(RectTransform& rt, float m) { SetSize(rt, rt.Size() * m); }
void DivideSize(RectTransform& rt, float d) { SetSize(rt, rt.Size() / d); }
// Asks AspectRatio for a size from the present one and the limit, then applies it around the pivot
// like any other size.
void SetMaxSize(RectTransform& rt, float maxSize) { SetSize(rt, Vector2Ext::AspectRatio(rt.Size(), maxSize)); }

void SetOneOfSize(RectTransform& rt, int idx, float value) {
	// Checked first, so a wrong index throws and leaves the rect unchanged.
	if (idx != 0 && idx != 1) throw std::out_of_range("idx needs to be either 0 or 1");
	idx == 0 ? SetWidth(rt, value) : SetHeight(rt, value);
}

// Turns fractions into lengths: (0.5, 1) of a rect of 200 by 100 is (100, 100).
Vector2 AnchorFromSize(const RectTransform& rt, Vector2 anchor) { return Vector2Ext::Mul(anchor, rt.Size()); }

// Takes over size, scale and anchored position. Anchors, pivot and rotation stay, so with other
// anchors the rect can end up elsewhere.
void Copy(RectTransform& rt, const RectTransform& other) {
	SetSize(rt, other);
	SetScale(rt, Scale(other));
	SetPos(rt, Pos(other));
}

void SetScale(RectTransform& rt, Vector2 scale) { rt.Object().SetLocalScale({scale, 0}); }
void SetScale(RectTransform& rt, float x, float y) { SetScale(rt, Vector2{x, y}); }
void SetScale(RectTransform& rt, float scale) { SetScale(rt, scale, scale); }
void SetScale(RectTransform& rt, std::span<const float> scale) { SetScale(rt, FloatExt::ToVector2(scale)); }
void SetScaleX(RectTransform& rt, float x) { SetScale(rt, x, Scale(rt).y); }
void SetScaleY(RectTransform& rt, float y) { SetScale(rt, Scale(rt).x, y); }
void SetDefaultScale(RectTransform& rt) { SetScale(rt, 1, 1); }

float Rotation(const RectTransform& rt) { return TransformExt::LocalRotation(rt.Object()); }
RectTransform& SetRotation(RectTransform& rt, float angle) { return rt.Object().SetLocalAngle(angle), rt; }
// Unlike the overload with a single angle, this one goes through SetAngle rather than
// SetLocalAngle, and it uses z alone.
RectTransform& SetRotation(RectTransform& rt, Vector3 eulerAngles) { return rt.Object().SetAngle(eulerAngles.z), rt; }
// Reads the first value only; the span must not be empty.
RectTransform& SetRotation(RectTransform& rt, std::span<const float> vals) { return SetRotation(rt, vals[0]); }
RectTransform& AddRotation(RectTransform& rt, float delta) { return SetRotation(rt, Rotation(rt) + delta); }
void RandomizeRotation(RectTransform& rt, float min, float max) { SetRotation(rt, RandomFloat(min, max)); }

// ---- Against the root

static const RectTransform* ParentRect(const RectTransform& rt) {
	// A parent without a rect counts as none, so the chain ends there even if there are rects
	// further up.
	SceneObject* parent = rt.Object().Parent();
	return parent ? parent->Get<RectTransform>() : nullptr;
}

static const RectTransform& RootRect(const RectTransform& rt) {
	const RectTransform* parent = ParentRect(rt);
	// Climbs until no parent rect is left. A rect without one is its own root, so there is always
	// an answer.
	return parent ? RootRect(*parent) : rt;
}

static Vector2 Divide(Vector2 a, Vector2 b) { return {a.x / b.x, a.y / b.y}; }

Vector2 ScreenToAnchoredPos(const RectTransform& canvasRt, Vector2 screenPos) {
	// Measured from the centre. On a screen of 800 by 600 with a canvas of 400 by 300, the point
	// (600, 300) is 0.75 and 0.5 of the screen, less a half each 0.25 and 0, which gives (100, 0).
	return Vector2Ext::Mul(Divide(screenPos, ScreenSize()) - Vector2{0.5f, 0.5f}, canvasRt.Size());
}

void SetFromScreenPos(RectTransform& rt, const RectTransform& canvasRt, Vector2 screenPos) {
	SetPos(rt, ScreenToAnchoredPos(canvasRt, screenPos));
}

Vector2 GetScaledPos(const RectTransform& rt, Vector2 screenPos) {
	// Same scaling as ScreenToAnchoredPos but from the corner and with the root's size: (600, 300)
	// in that example gives (300, 150).
	return Vector2Ext::Mul(Divide(screenPos, ScreenSize()), RootRect(rt).Size());
}

// The scaled point is added to the present position, so a second call moves the rect further.
void SetScaledPos(RectTransform& rt, Vector2 screenPos) { AddPos(rt, GetScaledPos(rt, screenPos)); }

Vector2 CenterRootPoint(const RectTransform& rt) { return RootRect(rt).Size() * 0.5f; }

Vector2 OffsetToRoot(const RectTransform& rt) {
	const RectTransform* parent = ParentRect(rt);
	// Sums the positions of the parents between rt and the root, leaving out both ends. With a
	// root, a child at (10, 0), a grandchild at (5, 2) and rt below that, the result is (15, 2).
	// Directly below the root it is zero.
	return parent && ParentRect(*parent) ? Pos(*parent) + OffsetToRoot(*parent) : Vector2();
}

Vector2 AnchoredPosFromRoot(const RectTransform& rt, Vector2 anchorMultiplier, Vector2 offset) {
	// A multiplier of 1 or -1 puts the rect flush with the inside of an edge, 0 at the centre. For
	// a root of 400 by 300 and a rect of 100 by 50, (1, -1) gives (150, -125) before the offset is
	// added.
	return offset + Vector2Ext::Mul(anchorMultiplier, CenterRootPoint(rt) - rt.Size() * 0.5f);
}

Vector2 PivotAgainstOther(const RectTransform& rt, const RectTransform& other) {
	// Tells on which side of the other rect this one lies; equal positions give -1. Both should
	// share a parent, as anchored positions are compared.
	return {X(rt) > X(other) ? 1.0f : -1.0f, Y(rt) > Y(other) ? 1.0f : -1.0f};
}

// How far one side sticks out of a root that is centred on 0.
static float Excess(float root, float position, float size) { return std::fabs(position) + size / 2 - root / 2; }

bool IsOutOfWidth(const RectTransform& rt) {
	// For a root 400 wide, a rect 60 wide at 180 sticks out by 180 + 30 - 200 = 10. Just touching
	// the edge gives 0 and isn't out.
	return Excess(Width(RootRect(rt)), OffsetToRoot(rt).x + X(rt), Width(rt)) > 0;
}

bool IsOutOfHeight(const RectTransform& rt, Vector2 offsetPos) {
	// The caller supplies the offset of the parents here; it isn't summed up as in IsOutOfWidth.
	return Excess(Height(RootRect(rt)), offsetPos.y + Y(rt), Height(rt)) > 0;
}

bool IsOutOfScreen(const RectTransform& rt, int axis, float ofst, float& diff) {
	if (axis != 0 && axis != 1) throw std::out_of_range("axis needs to be either 0 or 1");
	const RectTransform& root = RootRect(rt);
	// The extra offset goes on both axes, but only the chosen one is measured.
	Vector2 position = OffsetToRoot(rt) + Pos(rt) + Vector2{ofst, ofst};
	// Written for either answer: above 0 it is how far the rect sticks out, below 0 the room left
	// on the nearer side.
	diff = axis == 0 ? Excess(Width(root), position.x, Width(rt)) : Excess(Height(root), position.y, Height(rt));
	return diff > 0;
}

// ---- In the world and on the screen

Rect RectWorldPos(const RectTransform& rt) {
	// Starts at the first world corner and scales the size without turning it, so the result fits
	// rects that aren't rotated.
	Vector3 corner = rt.WorldCorners()[0], scale = rt.Object().Scale();
	return {corner.x, corner.y, Width(rt) * scale.x, Height(rt) * scale.y};
}

bool Intersects(const RectTransform& rt1, const RectTransform& rt2) {
	return RectExt::Intersects(RectWorldPos(rt1), RectWorldPos(rt2));
}

bool IsPointInRect(const RectTransform& rt, Vector2 screenPos, const Camera& camera) {
	// The point is brought into the rect's own space, where its edges can be compared directly.
	return rt.LocalRect().Contains(ScreenToLocalPos(rt, screenPos, &camera).XY());
}

float Distance(const RectTransform& rt, const RectTransform& other) {
	return ::Distance(TransformExt::Pos(rt.Object()), TransformExt::Pos(other.Object()));
}

int CountCornersVisibleFrom(const RectTransform& rt, const Camera& camera) {
	return int(std::ranges::count_if(rt.WorldCorners(), [&](Vector3 corner) {
		// The left and lower edges of the screen count as inside, the right and upper ones don't:
		// on a width of 800, x = 800 is out.
		Vector2 at = camera.WorldToScreen(corner), screen = ScreenSize();
		return at.x >= 0 && at.y >= 0 && at.x < screen.x && at.y < screen.y;
	}));
}

bool IsFullyVisibleFrom(const RectTransform& rt, const Camera& camera) {
	return CountCornersVisibleFrom(rt, camera) == 4;
}
// Corners alone decide, so at least one of them has to be on the screen.
bool IsVisibleFrom(const RectTransform& rt, const Camera& camera) { return CountCornersVisibleFrom(rt, camera) > 0; }

Vector3 ScreenToWorldPos(const RectTransform& rt, Vector2 screenPos, const Camera* camera) {
	// The point takes the depth of the rect's object, not the camera's. Without a camera the
	// answer is the origin.
	return camera ? Vector3(camera->ScreenToWorld(screenPos).XY(), rt.Object().Position().z) : Vector3();
}

Vector3 ScreenToLocalPos(const RectTransform& rt, Vector2 screenPos, const Camera* camera) {
	return Vector2Ext::ScreenToLocalPos(screenPos, rt, camera);
}

} // namespace Kestrane::RectTransformExtensions

namespace Kestrane {

bool RectExt::Intersects(Rect r1, Rect r2) {
	// Strict comparisons: rects that only share an edge, such as x from 0 to 10 and from 10 to 20,
	// don't intersect.
	return r1.x < r2.x + r2.width && r2.x < r1.x + r1.width && r2.y < r1.y + r1.height && r1.y < r2.y + r2.height;
}

bool BoundsExtensions::Intersects(const Bounds& a, const Bounds& b) {
	Vector3 aMin = a.Min(), aMax = a.Max(), bMin = b.Min(), bMax = b.Max();
	// Here touching counts, unlike for rects, so flat bounds with no depth can still meet at the
	// same z.
	return aMin.x <= bMax.x && aMax.x >= bMin.x && aMin.y <= bMax.y && aMax.y >= bMin.y && aMin.z <= bMax.z &&
		aMax.z >= bMin.z;
}

bool BoundsExtensions::IsVisibleFrom(const Bounds& bounds, const Camera& camera) {
	Bounds view = CameraExtensions::OrthoBounds(camera);
	// Only the copy is moved. With equal centres the z test passes, and x and y decide.
	view.center.z = bounds.center.z; // the camera sees every depth
	return Intersects(bounds, view);
}

Bounds CameraExtensions::OrthoBounds(const Camera& camera) { return {camera.Object().Position(), camera.ViewSize()}; }

} // namespace Kestrane
