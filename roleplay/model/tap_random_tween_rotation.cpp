#include "roleplay/model/tap_random_tween_rotation.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

float TapRandomTweenRotation::Range::GetValue() const { return RandomFloat(m_min, m_max); }
int TapRandomTweenRotation::RangeInt::GetValue() const { return RandomInt(m_min, m_max + 1); }

void TapRandomTweenRotation::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_target", m_target), f("m_angle", m_angle), f("m_numTween", m_numTween), f("m_duration", m_duration);
	f("m_alwaysReturnToOriginal", m_alwaysReturnToOriginal), f("m_canInterupt", m_canInterupt),
		f("m_onTapSfx", m_onTapSfx);
}

void TapRandomTweenRotation::InitComponent() {
	if (!m_target) m_target = &Object();
	m_originalAngle = m_target->LocalAngle();
}

void TapRandomTweenRotation::OnTap(Collider2D&) {
	FblTween& tweener = Owner()->Tweener();
	if (!m_target || (!m_canInterupt && tweener.IsTweenPlaying(m_tweenId))) return;
	PlaySfx();
	tweener.StopTween(m_tweenId);
	if (m_currentNode) tweener.Remove(m_currentNode);

	std::vector<RotationData> turns;
	for (int left = m_numTween.GetValue(); left > 0; left--)
		turns.emplace_back(m_angle.GetValue(), m_duration.GetValue());
	if (m_alwaysReturnToOriginal) turns.emplace_back(m_originalAngle, m_duration.GetValue());
	m_currentNode = CTweenRotation(m_tweenId, TargetType::Transform, *m_target, turns);
	tweener.AddTween(m_currentNode);
	tweener.PlayTween(m_tweenId);
}

COMPONENT(TapRandomTweenRotation)

} // namespace Kestrane::Fablion
