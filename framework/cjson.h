#pragma once

#include "engine/ordered.h"

namespace Kestrane {

// Reads flat objects of texts, such as the tables of the languages. Everything between two quotes is taken as it
// stands: there are no escapes. A key that comes twice has its last text.
class CJson {
public:
	static OrderedMap<std::string, std::string> Deserialize(const std::string& json);
};

} // namespace Kestrane
