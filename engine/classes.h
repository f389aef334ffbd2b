#pragma once

// Classes that scene files can name: a component's file ends with COMPONENT(Door). All code is linked whole (an object
// library), so no list has to name the class once more.

#include "engine/object.h"

// Builds an object's inside when its file is read, from a few authored values, and leaves nothing of itself behind.
class Builder {
public:
	virtual ~Builder() = default;
	virtual void Authored(Fields& f) = 0;
	virtual void Build(SceneObject& object) = 0;
	virtual void Finish(SceneObject&) {} // once all of the file is read, with what refines the object
};

struct ClassInfo {
	std::string name;
	std::function<std::unique_ptr<Component>()> make;
	std::function<std::unique_ptr<Builder>()> makeBuilder; // instead of make
};

void AddClass(const std::type_info& type, ClassInfo info);
const ClassInfo* FindClass(const std::string& name);
const std::string& ClassName(const Component& component); // the simple name: "FblDoor"

#define COMPONENT(Class)                                                                                               \
	[[maybe_unused]] static const bool is##Class##Known =                                                              \
		(AddClass(typeid(Class), {#Class, [] { return std::unique_ptr<Component>(new Class); }, nullptr}), true);
#define BUILDER(Class)                                                                                                 \
	[[maybe_unused]] static const bool is##Class##Known =                                                              \
		(AddClass(typeid(Class), {#Class, nullptr, [] { return std::unique_ptr<Builder>(new Class); }}), true);
