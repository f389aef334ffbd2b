#include "engine/classes.h"
#include "roleplay/scene/bgm_controller.h"

namespace Kestrane::Fablion {

// Steps the location's music when it is tapped. It only knows yet whether there is music.
class FblTapRadio : public FblComponentActive, public IRadio {
	bool m_hasMusic = true;

public:
	void SetOn() override { m_hasMusic = true; }
	void SetOff() override { m_hasMusic = false; }
	bool HasMusic() const { return m_hasMusic; }
};

COMPONENT(FblTapRadio)

} // namespace Kestrane::Fablion
