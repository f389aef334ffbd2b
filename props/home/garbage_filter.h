#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// On what can be thrown away: what it is to the bins that sort. See FblFilterableGarbage.
class FblGarbageFilter : public FblComponentActive {
public:
	void Authored(Fields& f) override;

	std::string m_garbageID; // "paper"; in any case
	bool CanTrash = true;    // false: no bin that sorts takes it
};

} // namespace Kestrane::Fablion
