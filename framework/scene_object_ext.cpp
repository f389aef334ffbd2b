/*
 * Walks the object tree with callbacks whose answers steer the way, and adjusts the pictures,
 * texts and event listeners on objects. The picture functions reach the rectangle on the same
 * object through RectOf and leave its geometry to RectTransformExtensions, while the colour
 * belongs to the image itself.
 */
#include "framework/scene_object_ext.h"
#include "engine/world.h"
#include "framework/color_ext.h"
#include "framework/rect_ext.h"

namespace Kestrane {

void SceneObjectExt::IterateChildren(const SceneObject& g, const Delegate<bool, SceneObject&>& shouldRecursive) {
	// A false answer closes off only what is below that child; its siblings are still asked.
	for (SceneObject* child : g.Children())
		if (child && shouldRecursive(*child)) IterateChildren(*child, shouldRecursive);
}

void SceneObjectExt::IterateSelfAndChildren(SceneObject& g, const Delegate<bool, SceneObject&>& shouldRecursive) {
	// The answer for g itself isn't used: its children are visited even after a false.
	shouldRecursive(g);
	IterateChildren(g, shouldRecursive);
}

void SceneObjectExt::ExecOnActive(const SceneObject& g, const std::function<void()>& callback) {
	if (g.IsActive()) callback();
}

// The loop relies on Destroy lowering ChildCount at once; if removal were put off, it would never
// end.
void SceneObjectExt::DestroyChildren(SceneObject& g) {
	while (g.ChildCount()) g.Child(g.ChildCount() - 1).Destroy();
}

void SceneObjectExt::SetLayer(SceneObject& g, int layer, bool includeChildren) {
	g.layer = layer;
	for (size_t i = 0; includeChildren && i < g.ChildCount(); i++) SetLayer(g.Child(i), layer, true);
}

void ComponentExt::IterateParent(const SceneObject& t, const Delegate<bool, SceneObject&>& shouldRecursive) {
	// Starts at the parent, so t itself isn't asked, and ends at the first false or past the root.
	SceneObject* parent = t.Parent();
	while (parent && shouldRecursive(*parent)) parent = parent->Parent();
}

namespace ImageExtensions {

// The image's object must have a RectTransform, as the pointer is used without a check.
static RectTransform& RectOf(const Image& img) { return *img.Object().Get<RectTransform>(); }

void SetNativeSizeWithMul(Image& img, float multiplier) {
	// Going back to the native size first keeps repeated calls from adding up: 200 by 100 with 0.5
	// gives 100 by 50 each time.
	img.SetNativeSize();
	RectTransformExtensions::MultiplySize(RectOf(img), multiplier);
}

void SetMaxSize(Image& img, float maxSize) {
	// From the native size, a picture shrunk earlier can grow again up to a larger limit.
	img.SetNativeSize();
	RectTransformExtensions::SetMaxSize(RectOf(img), maxSize);
}

void SetColor(Image& img, std::span<const float> rgba) { img.color = ColorExt::WithChannels(img.color, rgba); }
void SetColor(Image& img, Color color) { img.color = color; }
Image& SetAlpha(Image& img, float alpha) { return img.color.a = std::clamp(alpha, 0.0f, 1.0f), img; }
// Goes through SetAlpha for its clamping: 0.8 plus 0.5 ends at 1.
void AddAlpha(Image& img, float delta) { SetAlpha(img, Alpha(img) + delta); }

Vector2 Pos(const Image& img) { return RectTransformExtensions::Pos(RectOf(img)); }
void SetPos(Image& img, Vector2 pos) { RectTransformExtensions::SetPos(RectOf(img), pos); }
void SetScale(Image& img, Vector2 scale) { RectTransformExtensions::SetScale(RectOf(img), scale); }
void SetScale(Image& img, float scale) { RectTransformExtensions::SetScale(RectOf(img), scale); }
float Rotation(const Image& img) { return RectTransformExtensions::Rotation(RectOf(img)); }
void SetRotation(Image& img, float rot) { RectTransformExtensions::SetRotation(RectOf(img), rot); }
void SetParent(Image& img, RectTransform& parent) { img.Object().SetParent(&parent.Object(), Keep::World); }
float Width(const Image& img) { return RectOf(img).Size().x; }
float Height(const Image& img) { return RectOf(img).Size().y; }
void SetWidth(Image& img, float w) { RectTransformExtensions::SetWidth(RectOf(img), w); }
void SetHeight(Image& img, float h) { RectTransformExtensions::SetHeight(RectOf(img), h); }

Image& Normalize(Image& img) {
	SetRotation(img, 0);
	SetScale(img, 1);
	return SetAlpha(img, 1);
}

} // namespace ImageExtensions

void TextExt::SetColor(Text& txt, std::span<const float> rgba) { txt.color = ColorExt::WithChannels(txt.color, rgba); }

bool AnimatorExtensions::HasFinishedPlayingAnim(const Animator& animator, const std::string& tag) {
	// During a transition the state isn't settled yet, and without the tag the end of some other
	// state would count.
	return animator.Progress() >= 1 && !animator.IsInTransition() && IsPlayingTag(animator, tag);
}

void EventTriggerExt::AddEventTriggerListener(
	EventTrigger& trigger, PointerEvent type, EventTrigger::Listener callback) {
	// One entry is kept for each event type added here. With listeners 1, 2, 3 in it, adding id 1
	// again leaves 2, 3, 1, so the new callback replaces the old one and isn't called twice.
	auto entry = std::ranges::find(trigger.entries, type, &EventTrigger::Entry::event);
	if (entry == trigger.entries.end()) entry = trigger.entries.insert(entry, {type, {}});
	std::erase_if(entry->listeners, [&](auto& listener) { return listener.id == callback.id; });
	entry->listeners.push_back(std::move(callback));
}

bool SceneManagerExtensions::IsSceneExist(const std::string& sceneID) {
	return !sceneID.empty() && World::Current().HasScene(sceneID);
}

} // namespace Kestrane
