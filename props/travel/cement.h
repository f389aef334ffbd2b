#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// A heap of cement. A trowel takes it up.
class FblCement : public FblComponentActive {
public:
	void Trashing();
};

} // namespace Kestrane::Fablion
