#include "props/kitchen/drink_pitcher.h"
#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

static constexpr const char* TwDrinkPourName = "tw_drink_pour";
static constexpr const char* TwEndDrinkPourName = "tw_end_drink_pour";

void FblDrinkRefillPitcher::Authored(Fields& f) {
	FblDrinkBaseRefillable::Authored(f);
	f("m_pourDirection", m_pourDirection), f("m_isUnlimited", m_isUnlimited), f("m_isRefillable", m_isRefillable);
}

void FblDrinkRefillPitcher::InitComponent() {
	FblDrinkBaseRefillable::InitComponent();
	if (!m_part) return;
	float tilt = m_pourDirection == PourDirection::PourLeft ? m_pourRotation : -m_pourRotation;
	Owner()->Tweener().AddTween(
		CTweenRotation(TwDrinkPourName, TargetType::Transform, *m_part, {RotationData(tilt, m_pourRotateInterval)}));
}

void FblDrinkRefillPitcher::SetPouring(bool isPouring) {
	if (IsEmpty() || IsPouring == isPouring) return;
	IsPouring = isPouring;
	Owner()->Tweener().StopTween(TwDrinkPourName);
	m_standUp.Stop();
	if (isPouring) {
		PlaySounds({{"pour", true, 0, ""}});
		Owner()->Tweener().PlayTween(TwDrinkPourName);
	} else if (m_part) {
		float tilt = std::remainder(m_part->LocalAngle(), 360.0f);
		m_standUp = Start(Glide(tilt, 0, m_straightenInterval, [this](float now) { m_part->SetLocalAngle(now); }));
	}
}

void FblDrinkRefillPitcher::Refilling(bool statement) {
	FblDrinkBaseRefillable::Refilling(statement);
	Owner()->Tweener().StopTween(TwDrinkPourName);
	Owner()->Tweener().PlayExistingTween({TwEndDrinkPourName});
}

COMPONENT(FblDrinkRefillPitcher)

} // namespace Kestrane::Fablion
