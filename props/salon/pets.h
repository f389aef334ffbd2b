#pragma once

#include "props/constants.h"
#include "props/nature/animal.h"

namespace Kestrane::Fablion {

// Whom the machines of the pet salon take: small animals and their young, and no cuddly toys.
inline bool IsPet(FblObject& object) {
	auto is = [&](const char* word) { return StringExt::Contains(object.Object().name, word); };
	bool isSmall = Constants::IsSmallAnimal(object) || is("puppy") || is("kitten");
	return object.GetFblComponent<FblAnimal>() && isSmall && !(is("stuffed") && is("toy"));
}

} // namespace Kestrane::Fablion
