/*
 * Builds the whole tree of copies first and fills in the components' fields afterwards, so that by
 * then one map leads from each copied object and component to its twin. References within the tree
 * are turned to the twins through that map, and others keep their target. Notes and replay are
 * matched by position alone, so a component has to list the same fields in the same order both
 * times.
 */
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/world.h"
#include <unordered_map>
#include <variant>

// Copies an object by playing the field lists twice: once to note the original's values, once to hand them to the copy.

namespace {

using Noted = std::variant<bool, int, float, double, std::string, Vector2, Vector3, Color, Color32, SpritePtr,
	MaterialPtr, AudioClipPtr, const Referable*, size_t>;

class FieldNotes : public Fields {
public:
	std::vector<Noted> notes;

	using Fields::Value;
	void Value(bool& v) override { notes.push_back(v); }
	void Value(int& v) override { notes.push_back(v); }
	void Value(float& v) override { notes.push_back(v); }
	void Value(double& v) override { notes.push_back(v); }
	void Value(std::string& v) override { notes.push_back(v); }
	void Value(Vector2& v) override { notes.push_back(v); }
	void Value(Vector3& v) override { notes.push_back(v); }
	void Value(Color& v) override { notes.push_back(v); }
	void Value(Color32& v) override { notes.push_back(v); }
	void Value(SpritePtr& v) override { notes.push_back(v); }
	void Value(MaterialPtr& v) override { notes.push_back(v); }
	void Value(AudioClipPtr& v) override { notes.push_back(v); }
	// Only the target is noted; which object the copy should refer to is decided in the replay.
	void Value(RefField&& v) override { notes.push_back(v.Get()); }
	void Named(int& v, std::span<const char* const>) override { notes.push_back(v); }
	bool Enter(const char*) override { return true; }
	void Leave() override {}
	void Entry(size_t) override {}
	// The length takes its place among the notes, ahead of the list's entries.
	size_t BeginList(size_t size) override { return notes.push_back(size), size; }
};

using Copies = std::unordered_map<const Referable*, Referable*>;

class FieldReplay : public Fields {
public:
	FieldReplay(std::vector<Noted>& notes, const Copies& copies) : m_notes(notes), m_copies(copies) {}

	using Fields::Value;
	void Value(bool& v) override { Take(v); }
	void Value(int& v) override { Take(v); }
	void Value(float& v) override { Take(v); }
	void Value(double& v) override { Take(v); }
	void Value(std::string& v) override { Take(v); }
	void Value(Vector2& v) override { Take(v); }
	void Value(Vector3& v) override { Take(v); }
	void Value(Color& v) override { Take(v); }
	void Value(Color32& v) override { Take(v); }
	void Value(SpritePtr& v) override { Take(v); }
	void Value(MaterialPtr& v) override { Take(v); }
	void Value(AudioClipPtr& v) override { Take(v); }
	void Named(int& v, std::span<const char* const>) override { Take(v); }
	bool Enter(const char*) override { return true; }
	void Leave() override {}
	void Entry(size_t) override {}
	// The length passed in is overwritten by the noted one: where the original had 3 entries, 3 is
	// returned even if the copy's list is still empty.
	size_t BeginList(size_t size) override { return Take(size), size; }

	void Value(RefField&& v) override {
		const Referable* target = nullptr;
		Take(target);
		auto copy = m_copies.find(target);
		// A target that isn't in the map lies outside the copied tree, or is null, and is handed
		// on as it is.
		v.Set(copy == m_copies.end() ? const_cast<Referable*>(target) : copy->second);
	}

private:
	// Moves the note out, so a set of notes serves a single replay. If the field's type differs
	// from the noted one, std::get throws std::bad_variant_access.
	template <class T> void Take(T& v) { v = std::get<T>(std::move(m_notes[m_next++])); }
	std::vector<Noted>& m_notes;
	const Copies& m_copies;
	size_t m_next = 0;
};

struct Pair {
	Component *original, *copy;
};

std::unique_ptr<SceneObject> CopyTree(const SceneObject& original, Copies& copies, std::vector<Pair>& components) {
	auto copy = std::make_unique<SceneObject>(original.name);
	copy->tag = original.tag;
	copy->layer = original.layer;
	copy->SetLocalPosition(original.LocalPosition());
	copy->SetLocalAngle(original.LocalAngle());
	copy->SetLocalScale(original.LocalScale());
	copy->SetActive(original.IsSelfActive());
	copies[&original] = copy.get();
	for (auto& owned : original.Components()) {
		Component& component = *owned;
		const ClassInfo* info = FindClass(ClassName(component));
		if (!info) {
			ReportProblem(
				std::string("can't copy a component of no registered class: ") + typeid(component).name(), &original);
			// The rest of the object is still copied. The component gets no entry in the map, so
			// references to it go on pointing at the original.
			continue;
		}
		Component& twin = copy->Attach(info->make());
		copies[&component] = &twin;
		components.push_back({&component, &twin});
	}
	for (size_t i = 0; i < original.ChildCount(); i++) copy->Adopt(CopyTree(original.Child(i), copies, components));
	return copy;
}

} // namespace

std::unique_ptr<SceneObject> CopyForLater(const SceneObject& original) {
	Copies copies;
	std::vector<Pair> components;
	auto copy = CopyTree(original, copies, components);
	FieldNotes notes;
	// Runs only when the tree is complete, as a field may refer to an object or component that
	// comes later in it.
	for (auto& [from, to] : components) {
		// Each replay starts at the first note, so those of the component before must be gone.
		notes.notes.clear();
		from->AllAuthored(notes);
		FieldReplay replay(notes.notes, copies);
		to->AllAuthored(replay);
		to->SetEnabled(from->IsEnabled());
	}
	return copy;
}

// Without a parent the copy goes under the world's Top.
SceneObject& Clone(const SceneObject& original, SceneObject* parent) {
	return (parent ? *parent : World::Current().Top()).Adopt(CopyForLater(original));
}
