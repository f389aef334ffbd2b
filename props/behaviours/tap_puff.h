#pragma once

#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A tap turns the object into another one. What it held falls out.
class FblTapPuff : public FblUserInputTapWithDisabler {
public:
	void Authored(Fields& f) override;
	void OnTap(Collider2D&) override;

protected:
	virtual std::string Next() const { return m_changeInto; }

private:
	std::string m_changeInto; // a template below "Prefabs/Objects/"
};

} // namespace Kestrane::Fablion
