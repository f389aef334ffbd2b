#pragma once

// The scene: a tree of objects, each with a place in its parent and components that make it something.

#include "engine/fields.h"
#include "engine/routine.h"
#include <functional>
#include <typeinfo>
#include <unordered_set>

class Collider2D;
class SceneObject;

// When in a step a component's Step runs: the game-wide host, then the scene's, then everybody else.
enum class StepPhase { Game, Scene, Others };

class Component : public Referable {
public:
	SceneObject& Object() const { return *m_object; }
	bool IsEnabled() const { return m_enabled; }
	bool IsRunning() const { return m_on; } // in a scene, enabled, and its object active in the hierarchy
	void SetEnabled(bool enabled);
	void DestroyComponent(); // gone at once

	virtual void Authored(Fields&) {}                    // the fields that its author writes
	virtual void AllAuthored(Fields& f) { Authored(f); } // with those that every component of the game has

	// What the engine calls. Objects of a new scene are all created before the first is started.
	virtual void Created() {}
	virtual void SwitchedOn() {}  // enabled and active, after Created and each time again
	virtual void SwitchedOff() {} // disabled, deactivated or destroyed
	virtual void Started() {}     // once, before its first step
	virtual void Destroyed() {}
	virtual void TouchBegan(Collider2D& /*other*/) {} // a box on this component's object touches another
	virtual void TouchLasts(Collider2D& /*other*/) {} // each further step
	virtual void TouchEnded(Collider2D& /*other*/) {} // inside the call that ends it, when a box is switched off
	virtual void ParticlesEnded() {}
	virtual bool HearsTouches() const { return false; }
	virtual StepPhase Phase() const { return StepPhase::Others; }
	virtual void Called(const std::string& /*what*/, const std::string& /*with*/) {} // by a button of the scene data

	// Before its object is saved: what it moves by itself goes to where it comes to rest. Whoever saves puts it back
	// afterwards.
	virtual void Settle() {}

	// "Wait, then ...": runs to its first wait inside this call and ends with the component at the latest.
	RoutineHandle Start(Routine routine);
	void Restart(RoutineHandle& running, Routine next); // in the place of what runs there still
	void StopRoutines();

protected:
	Component() = default;

private:
	friend class SceneObject;
	friend class World;
	void Refresh();

	// To be overridden, never called: the base's own say that there is no such step, and the class isn't asked again.
	virtual void Step(float) { m_hasStep = false; }
	virtual void LateStep(float) { m_hasLateStep = false; }

	SceneObject* m_object = nullptr;
	bool m_enabled = true;
	bool m_created = false, m_started = false, m_on = false;
	bool m_hasStep = true, m_hasLateStep = true;
	int m_stepSlot = -1, m_lateSlot = -1; // in the world's lists
	std::vector<RoutineHandle> m_routines;
};

enum class Keep { World, Local };      // what re-parenting keeps
enum class Search { All, ActiveOnly }; // whether inactive objects are looked at

class SceneObject final : public Referable {
public:
	explicit SceneObject(std::string name = {}) : name(std::move(name)) {}
	~SceneObject() override;

	std::string name;
	std::string tag;
	int layer = 0; // see engine/layers.h

	bool IsSelfActive() const { return m_active; }
	bool IsActive() const; // it and everything above it
	void SetActive(bool active);

	// Placement. z is carried along; angles are degrees in [0, 360). World values follow from the local ones.
	Vector3 LocalPosition() const { return m_position; }
	float LocalAngle() const { return m_angle; }
	Vector3 LocalScale() const { return m_scale; }
	void SetLocalPosition(Vector3 position);
	void SetLocalAngle(float degrees);
	void SetLocalScale(Vector3 scale);
	Vector3 Position() const;
	float Angle() const;
	Vector3 Scale() const; // the product up the chain, with sign
	void SetPosition(Vector3 position);
	void SetAngle(float degrees);
	const Matrix& ToWorld() const;
	Vector2 PointToWorld(Vector2 local) const { return ToWorld().Apply(local); }
	Vector2 PointToLocal(Vector2 world) const { return ToWorld().ApplyInverse(world); }

	// The tree. Children are drawn and walked in order.
	SceneObject* Parent() const { return m_parent && !m_parent->m_isTop ? m_parent : nullptr; } // none at the top
	SceneObject& Root();
	void SetParent(SceneObject* parent, Keep keep = Keep::World); // becomes the last child
	size_t ChildCount() const { return m_children.size(); }
	SceneObject& Child(size_t index) const { return *m_children[index]; }
	std::vector<Ref<SceneObject>> Children() const; // a copy, safe to walk while the tree changes
	int SiblingIndex() const;
	void SetSiblingIndex(int index);              // clamped
	bool IsBelow(const SceneObject& other) const; // or the same
	SceneObject* FindChild(const std::string& name) const;
	SceneObject* Find(const std::string& path) const; // "A/B/C"; the empty path is this object
	std::string Path() const;                         // for people: "GameContent/Ball"

	// Components, in authored order.
	template <class T> T& Add() { return static_cast<T&>(Attach(std::make_unique<T>())); }
	Component& Attach(std::unique_ptr<Component> component);
	const std::vector<std::unique_ptr<Component>>& Components() const { return m_components; }
	int ComponentChanges() const { return m_componentChanges; } // how often one was added or removed
	std::vector<Ref<Component>> ComponentsNow() const;          // a copy, safe to walk while they come and go
	template <class T> T* Get() const;
	template <class T> std::vector<T*> GetAll() const;
	template <class T> T* GetBelow(Search search = Search::All) const; // itself first, parents before children
	template <class T> std::vector<T*> GetAllBelow(Search search = Search::All) const;
	template <class T> T* GetAbove() const; // itself first, then upwards

	// Takes in an object that isn't in any scene yet, as the last child. In a scene, it and all below it are created
	// now.
	SceneObject& Adopt(std::unique_ptr<SceneObject> child);

	// Gone at once: out of the tree, every Ref to it and to what it held reads as none. Memory goes after the step.
	// Who hears of it may still take things out; what lies in it in the end goes, too.
	void Destroy();
	void KeepAcrossScenes();

private:
	friend class World;
	friend class Component;
	void Invalidate();
	void Refresh(bool activeAbove);
	void Join(class World* world);
	void Close();
	template <class T, class F> bool Visit(Search search, const F& found) const;
	std::unique_ptr<SceneObject> TakeFromParent();

	SceneObject* m_parent = nullptr;
	class World* m_world = nullptr; // none for templates, and for what was destroyed
	std::vector<std::unique_ptr<SceneObject>> m_children;
	std::vector<std::unique_ptr<Component>> m_components;
	Vector3 m_position, m_scale{1, 1, 1};
	float m_angle = 0;
	int m_componentChanges = 0;
	bool m_active = true, m_activeAbove = true;
	bool m_isTop = false, m_isDestroyed = false;
	mutable bool m_worldKnown = false;
	mutable Matrix m_toWorld;
};

// A component as what was asked for, or none. That it's something else takes a search through all that its class
// derives from, so each class is searched once.
template <class T> T* As(Component& component) {
	static std::unordered_set<const std::type_info*> others;
	if (others.contains(&typeid(component))) return nullptr;
	auto* found = dynamic_cast<T*>(&component);
	if (!found) others.insert(&typeid(component));
	return found;
}

template <class T> T* SceneObject::Get() const {
	for (auto& component : m_components)
		if (auto* found = As<T>(*component)) return found;
	return nullptr;
}

template <class T> std::vector<T*> SceneObject::GetAll() const {
	std::vector<T*> all;
	for (auto& component : m_components)
		if (auto* found = As<T>(*component)) all.push_back(found);
	return all;
}

// Walks depth first until found answers true.
template <class T, class F> bool SceneObject::Visit(Search search, const F& found) const {
	if (search == Search::ActiveOnly && !m_active) return false;
	for (auto& component : m_components)
		if (auto* match = As<T>(*component); match && found(*match)) return true;
	for (auto& child : m_children)
		if (child->Visit<T>(search, found)) return true;
	return false;
}

template <class T> T* SceneObject::GetBelow(Search search) const {
	T* first = nullptr;
	Visit<T>(search, [&](T& match) { return first = &match, true; });
	return first;
}

template <class T> std::vector<T*> SceneObject::GetAllBelow(Search search) const {
	std::vector<T*> all;
	Visit<T>(search, [&](T& match) { return all.push_back(&match), false; });
	return all;
}

template <class T> T* SceneObject::GetAbove() const {
	for (const SceneObject* at = this; at; at = at->m_parent)
		if (T* found = at->Get<T>()) return found;
	return nullptr;
}

template <class T> class RefFieldOf final : public RefField {
public:
	explicit RefFieldOf(Ref<T>& ref) : m_ref(ref) {}
	const Referable* Get() const override {
		if constexpr (std::is_convertible_v<T*, const Referable*>) return m_ref.Get();
		else return dynamic_cast<const Referable*>(m_ref.Get());
	}
	bool Set(Referable* target) override { return m_ref = dynamic_cast<T*>(target), m_ref || !target; }
	Referable* FindOn(SceneObject& object, int n) const override {
		if constexpr (std::is_same_v<T, SceneObject>) return &object;
		else {
			auto all = object.GetAll<T>();
			return n < int(all.size()) ? dynamic_cast<Referable*>(all[n]) : nullptr;
		}
	}

private:
	Ref<T>& m_ref;
};

template <class T> void Fields::Value(Ref<T>& ref) { Value(static_cast<RefField&&>(RefFieldOf<T>(ref))); }

// Copies of objects, live ones or templates: authored fields and engine state, not run-time fields. References inside
// the original point into the copy. Without a parent the copy stands at the top of the current scene.
SceneObject& Clone(const SceneObject& original, SceneObject* parent = nullptr);
std::unique_ptr<SceneObject> CopyForLater(const SceneObject& original); // in no scene yet: see Adopt
SceneObject& CreateObject(const std::string& name, SceneObject* parent = nullptr);
