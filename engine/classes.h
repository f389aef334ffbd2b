#pragma once

// Classes that scene files can name. A component's file ends with COMPONENT(Door); the list of its folder
// (components.cpp) names it once more and is called at the start. No static objects: those vanish in a library.

#include "engine/object.h"

// Builds an object's inside when its file is read, from a few authored values, and leaves nothing of itself behind.
class Builder {
public:
	virtual ~Builder() = default;
	virtual void Authored(Fields& f) = 0;
	virtual void Build(SceneObject& object) = 0;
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
	void Register##Class() {                                                                                           \
		AddClass(typeid(Class), {#Class, [] { return std::unique_ptr<Component>(new Class); }, nullptr});              \
	}
#define BUILDER(Class)                                                                                                 \
	void Register##Class() {                                                                                           \
		AddClass(typeid(Class), {#Class, nullptr, [] { return std::unique_ptr<Builder>(new Class); }});                \
	}

// In a folder's components.cpp:  LIST(FblDoor)  LIST(FblLamp)  inside  REGISTER(RegisterHomeProps, ...)
#define DECLARE_ONE(Class) void Register##Class();
#define CALL_ONE(Class) Register##Class();
#define COMPONENTS(RegisterFolder, List)                                                                               \
	List(DECLARE_ONE) void RegisterFolder() { List(CALL_ONE) }
