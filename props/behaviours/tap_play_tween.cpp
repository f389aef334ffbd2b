#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A button that plays one movement, and is deaf until it ends.
class FblTapPlayTween : public FblComponentActive, public IUserInputTap {
	std::string m_tweenID;
	Ref<FblTapArea> m_button;
	SfxData m_buttonSfx{"button", ""};
	std::vector<SfxData> m_otherSfxs;
	SfxData m_onTweenPlaySfx;
	bool m_isUsingMultipleSfxs = false;
	std::vector<SfxData> m_onTweenPlaySfxs;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_tweenID", m_tweenID), f("m_button", m_button), f("m_buttonSfx", m_buttonSfx);
		f("m_otherSfxs", m_otherSfxs), f("m_onTweenPlaySfx", m_onTweenPlaySfx);
		f("m_isUsingMultipleSfxs", m_isUsingMultipleSfxs), f("m_onTweenPlaySfxs", m_onTweenPlaySfxs);
	}
	void OnTap(Collider2D& pressed) override {
		if (m_isBusy || !IsOf(pressed, m_button)) return;
		m_isBusy = true;
		PlaySounds({m_buttonSfx});
		PlaySounds(m_otherSfxs);
		PlaySounds(m_isUsingMultipleSfxs ? m_onTweenPlaySfxs : std::vector{m_onTweenPlaySfx}, true);
		Owner()->Tweener().PlayOrGoOn(m_tweenID, [this] { m_isBusy = false; });
	}
};

COMPONENT(FblTapPlayTween)

} // namespace Kestrane::Fablion
