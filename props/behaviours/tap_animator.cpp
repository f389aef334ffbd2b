#include "engine/animator.h"
#include "engine/classes.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A tap sets off an animation, unless it plays already.
class FblTapAnimator : public FblComponentActive, public IUserInputTap {
	Ref<FblTapArea> m_tapArea;
	Ref<Animator> m_animator;
	std::string m_triggerName, m_animationStateNameToPlayOnTap;
	SfxData m_tapSfx, m_animationSfx;

public:
	void Authored(Fields& f) override {
		f("m_tapArea", m_tapArea), f("m_animator", m_animator), f("m_triggerName", m_triggerName);
		f("m_animationStateNameToPlayOnTap", m_animationStateNameToPlayOnTap);
		f("m_tapSfx", m_tapSfx), f("m_animationSfx", m_animationSfx);
	}

	void OnTap(Collider2D& pressed) override {
		if (!IsOf(pressed, m_tapArea) || !m_animator) return;
		if (m_animator->StateName() == m_animationStateNameToPlayOnTap || m_animator->IsInTransition()) return;
		PlaySounds({m_tapSfx, m_animationSfx});
		m_animator->SetTrigger(m_triggerName);
	}
};

COMPONENT(FblTapAnimator)

} // namespace Kestrane::Fablion
