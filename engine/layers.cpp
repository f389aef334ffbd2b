#include "engine/layers.h"
#include <map>

static std::map<std::string, int>& Layers() {
	static std::map<std::string, int> layers{{"Default", 0}, {"Ignore Raycast", IgnoreRaycastLayer}};
	return layers;
}

void NameLayer(const std::string& name, int layer) { Layers()[name] = layer; }
int LayerOf(const std::string& name) {
	auto found = Layers().find(name);
	return found == Layers().end() ? -1 : found->second;
}
