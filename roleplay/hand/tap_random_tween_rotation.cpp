#include "roleplay/hand/tap_random_tween_rotation.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/object.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

float TapRandomTweenRotation::Range::GetValue() const { return RandomFloat(m_min, m_max); }
int TapRandomTweenRotation::RangeInt::GetValue() const { return RandomInt(m_min, m_max + 1); }

void TapRandomTweenRotation::Authored(Fields& f) {
	f("m_target", m_target), f("m_angle", m_angle), f("m_numTween", m_numTween), f("m_duration", m_duration);
	f("m_alwaysReturnToOriginal", m_alwaysReturnToOriginal), f("m_canInterupt", m_canInterupt),
		f("m_onTapSfx", m_onTapSfx);
}

void TapRandomTweenRotation::InitComponent() {
	if (!m_target) m_target = &Object();
	m_originalAngle = m_target->LocalAngle();
	m_originalScale = Owner()->RootTransform().LocalScale();
}

void TapRandomTweenRotation::OnTap(Collider2D& pressed) {
	FblTween& tweener = Owner()->Tweener();
	if (!m_target || (!m_canInterupt && tweener.IsTweenPlaying(m_tweenId))) return;
	bool isButton = pressed.Object().name.starts_with("Button"); // then the machine itself stays as it is
	if (isButton) PlaySound(Constants::DefaultGameNavigatioTapSound);
	else PlaySfx();
	bool isTurned = IsTurned(), isInPlace = IsInPlace();
	if (isTurned && !isInPlace) m_originalAngle = 0; // it came out of a basket, or fell over
	tweener.StopTween(m_tweenId);
	if (m_currentNode) tweener.Remove(m_currentNode);

	m_currentNode = isButton ? Press(pressed.Object()) : HasLoad() || (isTurned && isInPlace) ? Bounce() : Wobble();
	tweener.AddTween(m_currentNode);
	tweener.PlayTween(m_tweenId);
}

// By whatever moved it since it was made. In its rack a plate has to stay so.
bool TapRandomTweenRotation::IsTurned() const {
	if (m_target != Owner()->Parts().Trans() || Owner()->Tweener().IsTweenPlaying(m_tweenId)) return false;
	return std::abs(std::remainder(m_target->LocalAngle() - m_originalAngle, 360.0f)) > 1;
}
bool TapRandomTweenRotation::IsInPlace() const {
	return dynamic_cast<FblPlaceColliderPart*>(Owner()->Parenting().GetUnmoveColliderPart());
}

// Cups on a table, a hat on a teddy, a door in a house: they would stay upright in the air while the picture tilts.
bool TapRandomTweenRotation::HasLoad() const {
	if (m_target != Owner()->Parts().Trans()) return false;
	bool hasLoad = false;
	Owner()->Parenting().Loop([&](FblObject&) { hasLoad = true; });
	return hasLoad;
}

// The whole object, with all that it carries.
TweenRef TapRandomTweenRotation::Bounce() const {
	float much = std::clamp(0.16f / std::max(Owner()->Parts().Size().y, 0.1f), 0.03f, 0.1f);
	auto squash = [&](float by, float duration) {
		return ScaleData(Vector2{m_originalScale.x * (1 + by / 2), m_originalScale.y * (1 - by)}, duration);
	};
	return CTweenScale(m_tweenId, TargetType::Transform, Owner()->Object(),
		{squash(much, 0.06f), squash(-much, 0.1f), squash(much / 2, 0.08f), squash(0, 0.06f)});
}

TweenRef TapRandomTweenRotation::Press(SceneObject& button) const {
	Vector2 scale = button.LocalScale().XY();
	return CTweenScale(
		m_tweenId, TargetType::Transform, button, {ScaleData(scale * 0.82f, 0.07f), ScaleData(scale, 0.12f)});
}

TweenRef TapRandomTweenRotation::Wobble() const {
	std::vector<RotationData> turns;
	float last = m_originalAngle > 180 ? m_originalAngle - 360 : m_originalAngle;
	for (int left = m_numTween.GetValue(); left > 0; left--) {
		last = TurnFrom(last);
		turns.emplace_back(last, m_duration.GetValue());
	}
	if (m_alwaysReturnToOriginal) turns.emplace_back(m_originalAngle, m_duration.GetValue());
	return CTweenRotation(m_tweenId, TargetType::Transform, *m_target, turns);
}

// Far enough to be seen.
float TapRandomTweenRotation::TurnFrom(float last) const {
	float angle = m_angle.GetValue(), least = (m_angle.m_max - m_angle.m_min) / 4;
	while (std::abs(angle - last) < least) angle = m_angle.GetValue();
	return angle;
}

COMPONENT(TapRandomTweenRotation)

} // namespace Kestrane::Fablion
