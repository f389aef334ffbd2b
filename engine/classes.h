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

// In a folder's components.cpp:  COMPONENTS(RegisterHomeProps, FblDoor, FblLamp)
#define COMPONENTS(RegisterFolder, ...)                                                                                \
	FOR_EACH(DECLARE_ONE, __VA_ARGS__) void RegisterFolder() { FOR_EACH(CALL_ONE, __VA_ARGS__) }
#define DECLARE_ONE(Class) void Register##Class();
#define CALL_ONE(Class) Register##Class();

// FOR_EACH(X, a, b) is X(a) X(b). A macro can't call itself; this one is read again, up to 256 times.
#define FOR_EACH(macro, ...) __VA_OPT__(READ_256(FOR_ONE(macro, __VA_ARGS__)))
#define FOR_ONE(macro, first, ...) macro(first) __VA_OPT__(FOR_REST NOTHING()()(macro, __VA_ARGS__))
#define FOR_REST() FOR_ONE
#define NOTHING()
#define READ_256(...) READ_64(READ_64(READ_64(READ_64(__VA_ARGS__))))
#define READ_64(...) READ_16(READ_16(READ_16(READ_16(__VA_ARGS__))))
#define READ_16(...) READ_4(READ_4(READ_4(READ_4(__VA_ARGS__))))
#define READ_4(...) __VA_ARGS__
