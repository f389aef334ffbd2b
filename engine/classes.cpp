/*
 * Keeps two maps, from a class's name to how it is made and from its C++ type back to that name.
 */
#include "engine/classes.h"
#include <typeindex>
#include <unordered_map>

namespace {

struct ClassList {
	std::unordered_map<std::string, ClassInfo> byName;
	std::unordered_map<std::type_index, std::string> names;
};

// Made on first use, because COMPONENT and BUILDER lines register during static initialisation,
// whose order across files isn't fixed.
ClassList& Classes() {
	static ClassList classes;
	return classes;
}

} // namespace

void AddClass(const std::type_info& type, ClassInfo info) {
	Classes().names[type] = info.name;
	Classes().byName[info.name] = std::move(info);
}

const ClassInfo* FindClass(const std::string& name) {
	auto found = Classes().byName.find(name);
	return found == Classes().byName.end() ? nullptr : &found->second;
}

const std::string& ClassName(const Component& component) {
	static const std::string none;
	// typeid looks at the object itself, so a plain Component reference finds the derived class.
	auto found = Classes().names.find(typeid(component));
	return found == Classes().names.end() ? none : found->second;
}
