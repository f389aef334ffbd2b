#include "engine/classes.h"
#include "framework/list_ext.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A tap plays one of several sounds.
class FblTapToPlaySfx : public FblComponentActive, public IUserInputTap {
	std::vector<std::string> m_sfxList;

public:
	void Authored(Fields& f) override { f("m_sfxList", m_sfxList); }
	void OnTap(Collider2D&) override { PlaySound(ListExt::PickRandom(m_sfxList), true); }
};

// A tap plays all its sounds.
class FblTapToPlaySfxData : public FblComponentActive, public IUserInputTap {
	std::vector<SfxData> m_sfx;

public:
	void Authored(Fields& f) override { f("m_sfx", m_sfx); }
	void OnTap(Collider2D&) override { PlaySounds(m_sfx, true); }
};

COMPONENT(FblTapToPlaySfx)
COMPONENT(FblTapToPlaySfxData)

} // namespace Kestrane::Fablion
