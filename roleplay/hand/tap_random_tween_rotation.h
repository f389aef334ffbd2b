#pragma once

#include "roleplay/hand/user_input.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

// A tap makes it wobble, each time differently. With a load it bounces instead.
// On a machine only the pressed button moves.
class TapRandomTweenRotation : public FblComponentActive, public IUserInputTap {
public:
	struct Range {
		float m_min = 0, m_max = 0;
		void List(Fields& f) { f("m_min", m_min), f("m_max", m_max); }
		float GetValue() const;
	};
	struct RangeInt {
		int m_min = 0, m_max = 0;
		void List(Fields& f) { f("m_min", m_min), f("m_max", m_max); }
		int GetValue() const;
	};

	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnTap(Collider2D&) override;
	void PlaySfx() { PlaySounds(m_onTapSfx); }

	Ref<SceneObject> m_target; // none: the component's own object
	Range m_angle, m_duration; // degrees; seconds of each turn
	RangeInt m_numTween;
	std::vector<SfxData> m_onTapSfx;

private:
	bool IsTurned() const;
	bool IsInPlace() const;
	bool HasLoad() const;
	TweenRef Bounce() const;
	TweenRef Press(SceneObject& button) const;
	TweenRef Wobble() const;
	float TurnFrom(float last) const;

	bool m_alwaysReturnToOriginal = true, m_canInterupt = false;
	float m_originalAngle = 0;
	Vector2 m_originalScale;
	TweenRef m_currentNode;
	static constexpr const char* m_tweenId = "tw_randomRotation";
};

} // namespace Kestrane::Fablion
