#pragma once

#include "engine/math.h"

namespace Kestrane::Fablion {

// Boxes and safes: a scanner also sees what is hidden in them.
class ISeeThroughObject {
public:
	virtual ~ISeeThroughObject() = default;
	virtual bool CanSeeThrough() const = 0;
	virtual Color GetSeeThroughColor() const = 0; // of its own outline on the screen
};

} // namespace Kestrane::Fablion
