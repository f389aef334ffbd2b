#pragma once

// Layer numbers of objects. The game may give further numbers their names in scene files ("Surface").

#include <string>

constexpr int IgnoreRaycastLayer = 2; // never found under a screen point

void NameLayer(const std::string& name, int layer);
int LayerOf(const std::string& name); // -1: no such layer
