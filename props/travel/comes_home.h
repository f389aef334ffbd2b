#pragma once

#include "roleplay/ground/making_room.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// A ride that each visit finds at home, also when the child left while it was away. Whoever took its place then steps
// aside; who stood beside or behind it all along stays.
class ComesHome : public FblComponentActive {
public:
	void OnStartGame() override {
		if (m_wasAway) Start(StepAside());
		m_hasStarted = true;
	}
	void Saved(Fields& f) override {
		if (m_hasStarted) m_wasAway = IsAway();
		f.Flag("m_wasAway", m_wasAway);
	}

protected:
	virtual bool IsAway() const = 0;

private:
	Routine StepAside() {
		co_await NextStep(); // now all others are in their places, too
		StepInFrontOf(*Owner());
	}
	bool m_wasAway = true; // when the child left: older saves don't say
	bool m_hasStarted = false;
};

} // namespace Kestrane::Fablion
