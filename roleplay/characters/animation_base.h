#pragma once

#include "engine/animator.h"

namespace Kestrane::Fablion {

// An animator that its host drives by hand.
class FblAnimationBase : public Component {
public:
	void Authored(Fields& f) override {
		f("m_animator", m_animator), f("m_transitionBetweenAnim", m_transitionBetweenAnim);
	}
	void InitAnimation() { m_defaultAnims.clear(); }
	void UpdateAnimation(float dt);

	const std::vector<std::string>& DefaultAnims() const { return m_defaultAnims; }
	std::string DefaultAnim() const; // one of them, by chance
	void SetDefaultAnim(const std::string& name) { m_defaultAnims.push_back(name); }
	void SetDefaultAnim(const std::vector<std::string>& names);

	void PlayAnimation(const std::string& animationId, float transitionTime) { Play(animationId, 0, transitionTime); }
	void PlayFromFrame(const std::string& animationId, float startFromFrame, float transitionTime = 0) {
		Play(animationId, startFromFrame, transitionTime);
	}
	void PlayDefaultAnimation(float transitionTime) { Play(DefaultAnim(), 0, transitionTime); }
	void Play(const std::string& animationId, float startFromFrame, float transitionTime);
	void Stop(); // back to the default
	void StopCompletely();

	Ref<Animator> m_animator;

private:
	float m_transitionBetweenAnim = 0.1f;
	std::vector<std::string> m_defaultAnims;
};

} // namespace Kestrane::Fablion
