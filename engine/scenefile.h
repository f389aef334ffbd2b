#pragma once

// Scene and template files. One object is written as
//
//	{
//		"name": "Ball",
//		"like": "Prefabs/Objects/Toy",     // starts as a copy of that template; the rest is what differs
//		"at": [1, 2], "angle": 15, "scale": 1.2, "tag": "NonPart", "layer": "Surface", "active": false,
//		"SpriteRenderer": { "sprite": "Sprites/Playroom/ball" },
//		"FblTappable 2": { ... },          // the second component of a class on one object
//		"children": [ { "name": "Parts", ... } ]
//	}
//
// Keys with a capital letter are components (or builders), in order. A child named like one that the template brings
// refines that one. References are paths, looked for below the object itself and then below each object above it.

#include "engine/object.h"

// Builds what a text describes, in no scene yet. An unknown class, field or reference is a problem that names the file
// and the object. None when the text is no JSON.
std::unique_ptr<SceneObject> ReadObjectFile(const std::string& text, const std::string& file);
