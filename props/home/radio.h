#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Steps the location's music when it is tapped. It only knows yet whether there is music.
class FblTapRadio : public FblComponentActive {
public:
	void SetOn() { m_hasMusic = true; }
	void SetOff() { m_hasMusic = false; }
	bool HasMusic() const { return m_hasMusic; }

private:
	bool m_hasMusic = true;
};

} // namespace Kestrane::Fablion
