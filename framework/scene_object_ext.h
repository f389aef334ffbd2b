/*
 * Gives the rest of the program short helpers over the engine's objects and components: walking
 * and searching the tree, copying, replacing and creating, and small questions about pictures,
 * texts, animators and requests. The component versions mostly step to the component's object and
 * use the object versions. Templates are defined here in full, since each caller picks its own
 * component type. Several searches and copies can answer null, which the caller has to check.
 */
#pragma once

// Walking, copying and finding objects, and small things about the components on them.

#include "engine/animator.h"
#include "engine/interface.h"
#include "engine/resources.h"

// For tools in which scenes are made: hides a field unless another one is set.
struct ConditionalHideAttribute {
	std::string ConditionalSourceField;
	bool HideInInspector = false;
};

namespace Kestrane {

// The result type comes first, then the single argument: Delegate<bool, SceneObject&> is a
// function taking a SceneObject& and answering bool.
template <class T, class U> using Delegate = std::function<T(U)>;

// Nothing is checked while a child plays.
namespace Assert {

// Execution goes on after a false condition, so the code behind a call must cope with that case
// itself. The arguments are still evaluated, including the building of the message.
inline void If(bool /*condition*/, const std::string& /*err*/) {}
inline void Null(const void* /*obj*/, const std::string& /*err*/) {}
inline void Null(const void* /*obj*/, const SceneObject* /*go*/, const std::string& /*err*/) {}

} // namespace Assert

namespace SceneObjectExt {

// Depth first, below a child only when the answer for it is true.
void IterateChildren(const SceneObject& g, const Delegate<bool, SceneObject&>& shouldRecursive);
void IterateSelfAndChildren(SceneObject& g, const Delegate<bool, SceneObject&>& shouldRecursive);
inline void DoIterate(const SceneObject& g, const Delegate<bool, SceneObject&>& f) { IterateChildren(g, f); }
void ExecOnActive(const SceneObject& g, const std::function<void()>& callback);
// Two null pointers don't count as the same object.
inline bool Same(const SceneObject* g, const SceneObject* other) { return g && g == other; }
void DestroyChildren(SceneObject& g);
inline SceneObject& CreateSceneObject(const std::string& name, SceneObject* parent) {
	return CreateObject(name, parent);
}
void SetLayer(SceneObject& g, int layer, bool includeChildren);

inline Search Including(bool includeInactive) { return includeInactive ? Search::All : Search::ActiveOnly; }

template <class T> bool HasComponent(const SceneObject& g) { return g.Get<T>(); }
template <class T> bool HasComponentInChildren(const SceneObject& g) { return g.GetBelow<T>(); }

// Takes g's own components first, then those of its children, then of theirs. If g has children A
// and B, and A has C, the order is g, A, B, C.
template <class T> std::vector<T*> GetComponentsInChildrenBreadthFirst(const SceneObject& g) {
	std::vector<T*> all;
	std::vector<const SceneObject*> objects{&g};
	// The list grows while it is read, so it is walked by index; an iterator would be invalidated
	// by push_back. The reference below is to the scene object, not to a list slot, and stays
	// valid.
	for (size_t at = 0; at < objects.size(); at++) {
		const SceneObject& object = *objects[at];
		for (T* component : object.GetAll<T>()) all.push_back(component);
		for (size_t i = 0; i < object.ChildCount(); i++) objects.push_back(&object.Child(i));
	}
	return all;
}

template <class TComponent>
std::vector<TComponent*> GetComponentsInChildrenWithCallback(const SceneObject& g, bool includeInactive,
	const std::type_identity_t<std::function<void(TComponent&)>>& eachComponent = {}) {
	// The list is complete before the first callback runs, so components a callback adds are not
	// in the result.
	auto all = g.GetAllBelow<TComponent>(Including(includeInactive));
	if (eachComponent)
		for (TComponent* component : all) eachComponent(*component);
	return all;
}

template <class T> T* Clone(const SceneObject& g, SceneObject* parent, const std::string& name = {}) {
	// The leading colons pick the engine's copy function rather than this template. An empty name
	// leaves the copy's name as it came. A null result means the copy has no T; the copy has been
	// made all the same.
	SceneObject& copy = ::Clone(g, parent);
	if (!name.empty()) copy.name = name;
	return copy.Get<T>();
}

template <class T> void DestroyComponent(SceneObject& g) {
	// Removes just the one component that Get finds, and does nothing when there is none.
	if (T* component = g.Get<T>()) component->DestroyComponent();
}

} // namespace SceneObjectExt

namespace ComponentExt {

// Compares the objects they sit on, so two different components of one object count as the same.
inline bool Same(const Component* c, const Component* other) { return c && other && &c->Object() == &other->Object(); }
// Switches the whole object, and with it the other components there, not just c.
template <class T> T& SetVisible(T& c, bool flag) { return c.Object().SetActive(flag), c; }
inline Vector3 WorldPos(const Component& c) { return c.Object().Position(); }
inline Vector3 LocalPos(const Component& c) { return c.Object().LocalPosition(); }
void IterateParent(const SceneObject& t, const Delegate<bool, SceneObject&>& shouldRecursive); // until it answers false

template <class T> T& ReplaceWith(Component& c) {
	// The object is fetched while c still exists, because c can't be asked for it after being
	// destroyed. Callers must drop their references to c.
	SceneObject& object = c.Object();
	c.DestroyComponent();
	return object.Add<T>();
}

template <class T> std::vector<T*> GetComponentsWithoutSelf(const Component& c, bool includeInactive) {
	auto all = c.Object().GetAllBelow<T>(SceneObjectExt::Including(includeInactive));
	// Takes out every T on c's own object, not only c itself, so what remains sits on other
	// objects.
	for (T* own : c.Object().GetAll<T>()) std::erase(all, own);
	return all;
}

template <class T> T* Clone(const Component& c, SceneObject* parent, const std::string& name = {}) {
	return SceneObjectExt::Clone<T>(c.Object(), parent, name);
}

// More of the first one, beside it.
template <class T>
void CloneToParent(
	std::vector<Ref<T>>& l, int count, const std::type_identity_t<std::function<void(T&)>>& onClone = {}) {
	// The list needs a valid first element; at throws when it is empty. The object is held by
	// reference because push_back may move the list's elements. Each copy is made from this first
	// one, so what onClone changes on one copy doesn't pass to the next. A list of 1 with count 3
	// ends with 4.
	SceneObject& original = l.at(0)->Object();
	for (int i = 0; i < count; i++) {
		l.push_back(SceneObjectExt::Clone<T>(original, original.Parent()));
		if (onClone) onClone(*l.back());
	}
}

template <class T> T& CreateComponent(SceneObject* parent, const std::string& objName) {
	return CreateObject(objName, parent).Add<T>();
}

// None without such a template.
template <class T>
T* CreateFromResource(const std::string& resourcePath, SceneObject* parent, const std::string& name = {}) {
	// Null can mean that there is no template, or that its copy has no T.
	SceneObject* original = LoadTemplate(resourcePath);
	return original ? SceneObjectExt::Clone<T>(*original, parent, name) : nullptr;
}

template <class T>
void AddComponentsInChildren(std::vector<Ref<T>>& list, const SceneObject& parent,
	const std::type_identity_t<std::function<void(T&)>>& onEachComponent, bool includeInactive) {
	// Adds to what the list already holds, so a second call for the same parent enters its
	// components twice. The callback runs before its component is in the list, unlike in
	// CloneToParent.
	for (T* component : parent.GetAllBelow<T>(SceneObjectExt::Including(includeInactive))) {
		if (onEachComponent) onEachComponent(*component);
		list.push_back(component);
	}
}

} // namespace ComponentExt

namespace ImageExtensions {

void SetNativeSizeWithMul(Image& img, float multiplier);
void SetMaxSize(Image& img, float maxSize);
void SetColor(Image& img, std::span<const float> rgba); // as many channels as given
void SetColor(Image& img, Color color);
Image& SetAlpha(Image& img, float alpha); // clamped
void AddAlpha(Image& img, float delta);
inline float Alpha(const Image& img) { return img.color.a; }

// Of the element's rectangle.
Vector2 Pos(const Image& img);
void SetPos(Image& img, Vector2 pos);
void SetScale(Image& img, Vector2 scale);
void SetScale(Image& img, float scale);
float Rotation(const Image& img);
void SetRotation(Image& img, float rot);
void SetParent(Image& img, RectTransform& parent);
float Width(const Image& img);
float Height(const Image& img);
void SetWidth(Image& img, float w);
void SetHeight(Image& img, float h);
Image& Normalize(Image& img); // opaque, straight and unscaled

} // namespace ImageExtensions

namespace TextExt {

void SetColor(Text& txt, std::span<const float> rgba);
inline void SetAlpha(Text& txt, float alpha) { txt.color.a = alpha; } // not clamped
inline float Alpha(const Text& txt) { return txt.color.a; }

} // namespace TextExt

namespace AnimatorExtensions {

inline bool HasParameterOfType(const Animator& a, const std::string& name, ParameterKind type) {
	return a.HasParameter(name, type);
}
// An exact comparison with the tag of the animator's state; it says nothing about how far the
// state has played.
inline bool IsPlayingTag(const Animator& animator, const std::string& tag) { return animator.StateTag() == tag; }
bool HasFinishedPlayingAnim(const Animator& animator, const std::string& tag);

} // namespace AnimatorExtensions

namespace EventTriggerExt {

// A listener whose id is already there moves to the end.
void AddEventTriggerListener(EventTrigger& trigger, PointerEvent type, EventTrigger::Listener callback);

} // namespace EventTriggerExt

namespace SceneManagerExtensions {

bool IsSceneExist(const std::string& sceneID);

}

// How a request to a server ended.
struct WebRequest {
	enum Result { Success, ConnectionError, ProtocolError, DataProcessingError };
	int responseCode = 0;
	Result result = Success;
};

namespace WebRequestExt {

// With checkStatusCode only exactly 200 passes: a Success with code 404 or 204 is an error then,
// and none without the check. A failed result is an error either way.
inline bool HasErrors(const WebRequest& request, bool checkStatusCode) {
	return request.result != WebRequest::Success || (checkStatusCode && request.responseCode != 200);
}

} // namespace WebRequestExt

} // namespace Kestrane
