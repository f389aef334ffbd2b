#include "roleplay/model/motion.h"
#include "engine/classes.h"
#include "engine/json.h"
#include "engine/resources.h"

namespace Kestrane::Fablion {

void FblMotion::Authored(Fields& f) {
	f("m_originAngle", m_originAngle), f("m_maxAngleRange", m_maxAngleRange), f("m_minAngleRange", m_minAngleRange);
	f("m_overrideSensitivity", m_overrideSensitivity);
}

void FblMotion::Init() {
	m_defaultRotation = Object().LocalAngle();
	SensitivityData data;
	if (!m_overrideSensitivity.empty())
		if (auto text = LoadText(m_overrideSensitivity)) data = FromJson<SensitivityData>(*text).value_or(data);
	m_actualSensitivity = {data.m_value, data.m_angle, data.m_recover};
}

void FblMotion::Moved(Vector2 delta) {
	float angle = ToRadians(Object().Angle() + m_originAngle);
	m_angleAdded = -m_actualSensitivity.angle * m_actualSensitivity.value *
		(delta.x * std::cos(angle) + delta.y * std::sin(angle));
}

void FblMotion::UpdateMotion(float dt) {
	float blend = m_enabled ? dt / m_overrideChangeDuration : 1;
	m_overrideCtr = m_isOverride ? std::min(m_overrideCtr + blend, 1.0f) : std::max(m_overrideCtr - blend, 0.0f);
	if (!m_enabled) return;

	float decay = m_actualSensitivity.angle * m_actualSensitivity.recover * dt;
	m_angleRange = m_angleRange > 0 ? std::max(m_angleRange - decay, 0.0f) : std::min(m_angleRange + decay, 0.0f);
	m_angleRange = std::max(std::min(m_angleRange + m_angleAdded * dt, m_maxAngleRange), m_minAngleRange);
	m_angleAdded = 0;
	Object().SetLocalAngle(m_angleRange + RestAngle(m_overrideCtr));
}

// Between the default and the override, the short way round.
float FblMotion::RestAngle(float overrideShare) const {
	float turn = TurnOf(m_overrideRotation - m_defaultRotation);
	return m_defaultRotation + overrideShare * (turn > 180 ? turn - 360 : turn);
}

void FblMotion::SetOverride() { SetOverride(Object().LocalAngle()); }

void FblMotion::SetOverride(float newRotation) {
	m_overrideRotation = newRotation;
	m_isOverride = true;
	if (!m_enabled) m_overrideCtr = 1;
}

void FblMotion::DisableOverride() {
	m_isOverride = false;
	if (!m_enabled) m_overrideCtr = 0;
}

void FblMotion::Reset() {
	if (m_enabled) SetOverride(m_defaultRotation);
}

void FblMotion::Settle() {
	if (m_enabled) Object().SetLocalAngle(RestAngle(m_isOverride));
}

bool FblMotion::InOriginalPosition() const { return m_angleRange == 0 && m_angleAdded == 0; }

void FblMotion::SetEnable(bool isEnable, bool forceToDefault) {
	m_enabled = isEnable;
	if (isEnable || !forceToDefault) return;
	Object().SetLocalAngle(m_defaultRotation);
	m_angleRange = m_angleAdded = 0;
}

COMPONENT(FblMotion)

} // namespace Kestrane::Fablion
