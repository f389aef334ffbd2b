#pragma once

#include "props/constants.h"
#include "props/nature/animal.h"

namespace Kestrane::Fablion {

// Whom the machines of the pet salon take: small animals, and no cuddly toys.
inline bool IsPet(FblObject& object) {
	std::string name = StringExt::ToLower(object.Object().name);
	bool isCuddlyToy = StringExt::Contains(name, "stuffed") && StringExt::Contains(name, "toy");
	return object.GetFblComponent<FblAnimal>() && !isCuddlyToy && Constants::IsSmallAnimal(object);
}

} // namespace Kestrane::Fablion
