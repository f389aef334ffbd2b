#include "unused/find_objects.h"

namespace Kestrane::Fablion {

bool FblUtils::CheckWithComparisonType(
	const std::string& mainPointer, const std::string& pivotPointer, ComparisonType type) {
	if (type == ComparisonType::Match) return mainPointer == pivotPointer;
	return StringExt::Matches(pivotPointer, mainPointer, type);
}

} // namespace Kestrane::Fablion
