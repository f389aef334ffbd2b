#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Two states, each shown by a tween; a tap changes them, and those of others that are always alike.
class FblTapToggleTween : public FblComponentActive, public IUserInputTap {
	bool m_isTrue = false;
	std::string m_tweenTrue = "tw_true", m_tweenFalse = "tw_false";
	std::string m_sfxTrue = "tw_true", m_sfxFalse = "tw_false";
	std::vector<Ref<FblTapToggleTween>> m_alike;

public:
	void Authored(Fields& f) override {
		f("m_isTrue", m_isTrue), f("m_tweenTrue", m_tweenTrue), f("m_tweenFalse", m_tweenFalse);
		f("m_sfxTrue", m_sfxTrue), f("m_sfxFalse", m_sfxFalse), f("m_alike", m_alike);
	}

	void OnTap(Collider2D&) override {
		if (IsActive()) ToggleTween();
	}

	void ToggleTween() {
		if (Owner()->Tweener().IsTweensPlaying({m_tweenTrue, m_tweenFalse})) return;
		m_isTrue = !m_isTrue;
		ExecuteTween(false, true);
		for (FblTapToggleTween* other : m_alike)
			if (other) other->m_isTrue = m_isTrue, other->ExecuteTween(false, false);
	}

	void ExecuteTween(bool isFastForward, bool isPlaySfx) {
		if (isPlaySfx) PlaySound(m_isTrue ? m_sfxTrue : m_sfxFalse);
		const std::string& tween = m_isTrue ? m_tweenTrue : m_tweenFalse;
		if (isFastForward) Owner()->Tweener().ShowEnd(tween); // the object's other tweens go on
		else Owner()->Tweener().PlayTween(tween);
	}

	void Saved(Fields& f) override { f.Flag("m_isTrue", m_isTrue); }
	void OnLoaded() override { ExecuteTween(true, false); }
};

COMPONENT(FblTapToggleTween)

} // namespace Kestrane::Fablion
