#pragma once

namespace Kestrane::Fablion {

// For a component that can't work without some of its parts, or without another component. When one isn't there, it's
// left out and reported: a wrong line in a place's file costs one prop, not the game.
class IHasNeeds {
public:
	virtual ~IHasNeeds() = default;
	virtual bool HasAllItNeeds() const = 0;
};

} // namespace Kestrane::Fablion
