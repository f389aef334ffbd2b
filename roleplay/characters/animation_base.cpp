#include "roleplay/characters/animation_base.h"
#include "engine/classes.h"
#include "framework/list_ext.h"

namespace Kestrane::Fablion {

void FblAnimationBase::UpdateAnimation(float dt) {
	if (m_animator && m_animator->IsEnabled() && Object().IsActive()) m_animator->Advance(dt);
}

std::string FblAnimationBase::DefaultAnim() const { return ListExt::PickRandom(m_defaultAnims); }

void FblAnimationBase::SetDefaultAnim(const std::vector<std::string>& names) {
	m_defaultAnims.insert(m_defaultAnims.end(), names.begin(), names.end());
}

// The clip that is showing already starts over, measured in seconds; another one in shares of its length.
void FblAnimationBase::Play(const std::string& animationId, float startFromFrame, float transitionTime) {
	if (animationId.empty() || !m_animator || !m_animator->IsEnabled() || !m_animator->Object().IsActive()) return;
	if (m_animator->ClipName() == animationId)
		m_animator->CrossFadeSeconds(animationId, transitionTime, startFromFrame);
	else m_animator->CrossFade(animationId, startFromFrame == 1 ? 0 : transitionTime, startFromFrame);
}

void FblAnimationBase::Stop() {
	if (!m_animator) return;
	m_animator->SetEnabled(true);
	m_animator->SetEnabled(false);
	if (!m_defaultAnims.empty()) m_animator->CrossFade(DefaultAnim(), m_transitionBetweenAnim);
}

void FblAnimationBase::StopCompletely() {
	if (m_animator) m_animator->SetEnabled(false);
}

COMPONENT(FblAnimationBase)

} // namespace Kestrane::Fablion
