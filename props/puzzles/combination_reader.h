#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// What a lock drives: a door, a room full of lasers.
class FblCombinationReader : public FblComponentActive {
public:
	virtual void ReadCombination(bool isRight) = 0;
	virtual void InstantReadCombination(bool /*isRight*/) {} // as it was left
};

} // namespace Kestrane::Fablion
