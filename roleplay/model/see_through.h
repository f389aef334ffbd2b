#pragma once

#include "engine/math.h"

namespace Kestrane::Fablion {

// Flat colours of what passes a scanner, on its dark screen.
inline constexpr Color ScanColor{0.682f, 0.925f, 0.812f, 1}, ForbiddenColor{0.949f, 0.361f, 0.294f, 1};
inline constexpr Color SeeThroughColor{0.682f, 0.925f, 0.812f, 0.5f}; // of a box, so that its contents stand out

// Boxes and safes: a scanner also sees what is hidden in them.
class ISeeThroughObject {
public:
	virtual ~ISeeThroughObject() = default;
	virtual bool CanSeeThrough() const = 0;
	virtual Color GetSeeThroughColor() const = 0; // of its own outline on the screen
};

} // namespace Kestrane::Fablion
