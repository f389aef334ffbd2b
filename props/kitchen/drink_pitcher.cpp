#include "props/kitchen/drink_pitcher.h"
#include "engine/classes.h"
#include "roleplay/model/object.h"
#include "roleplay/scene/constants.h"

namespace Kestrane::Fablion {

void FblDrinkRefillPitcher::Authored(Fields& f) {
	FblDrinkBaseRefillable::Authored(f);
	f("m_pourDirection", m_pourDirection), f("m_isUnlimited", m_isUnlimited), f("m_isRefillable", m_isRefillable);
}

void FblDrinkRefillPitcher::InitComponent() {
	FblDrinkBaseRefillable::InitComponent();
	if (!m_part) return;
	float tilt = m_pourDirection == PourDirection::PourLeft ? m_pourRotation : -m_pourRotation;
	Owner()->Tweener().AddTween(CTweenRotation(
		Constants::TwDrinkPourName, TargetType::Transform, *m_part, {RotationData(tilt, m_pourRotateInterval)}));
}

void FblDrinkRefillPitcher::UpdateComponent(float dt) {
	FblDrinkBaseRefillable::UpdateComponent(dt);
	if (auto straighten = m_endPourTweenRotation) straighten->Run(dt);
}

void FblDrinkRefillPitcher::SetPouring(bool isPouring) {
	if (IsEmpty() || IsPouring == isPouring) return;
	IsPouring = isPouring;
	Owner()->Tweener().StopTween(Constants::TwDrinkPourName);
	m_endPourTweenRotation = nullptr;
	if (isPouring) {
		PlaySounds({{"pour", true, 0, ""}});
		Owner()->Tweener().PlayTween(Constants::TwDrinkPourName);
	} else if (m_part) {
		float angle = std::remainder(m_part->LocalAngle(), 360.0f);
		m_endPourTweenRotation = std::make_shared<InterpolationFloat>(angle, 0, m_straightenInterval);
		m_endPourTweenRotation->OnLerp([this](float now) { m_part->SetLocalAngle(now); });
		m_endPourTweenRotation->OnDone([this] { m_endPourTweenRotation = nullptr; });
	}
}

void FblDrinkRefillPitcher::Refilling(bool statement) {
	FblDrinkBaseRefillable::Refilling(statement);
	Owner()->Tweener().StopTween(Constants::TwDrinkPourName);
	Owner()->Tweener().PlayExistingTween({Constants::TwEndDrinkPourName});
}

COMPONENT(FblDrinkRefillPitcher)

} // namespace Kestrane::Fablion
