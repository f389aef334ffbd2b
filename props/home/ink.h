#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// The colour that a pen takes from its object.
class FblInk : public FblComponentActive {
public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_color", m_color);
	}
	Color m_color;
};

} // namespace Kestrane::Fablion
