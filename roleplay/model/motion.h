#pragma once

#include "engine/object.h"

namespace Kestrane::Fablion {

// How lively a part swings; a file that several parts share.
struct SensitivityData {
	float m_value = 10, m_angle = 180, m_recover = 1.2f;
	void List(Fields& f) { f("m_value", m_value), f("m_angle", m_angle), f("m_recover", m_recover); }
};

// A part that sways when its object is dragged or falls, and settles again: an angle spring.
class FblMotion : public Component {
public:
	struct Sensitivity {
		float value, angle, recover;
	};
	struct Range {
		float min, max;
	};

	void Authored(Fields& f) override;

	virtual void Init();
	virtual void UpdateMotion(float dt);
	virtual void Moved(Vector2 delta); // the object's movement since the last call
	virtual void SetOverride();        // comes to rest where it is now
	virtual void SetOverride(float newRotation);
	virtual void DisableOverride();
	virtual bool InOriginalPosition() const;
	void Reset();
	void Settle() override;
	void SetEnable(bool isEnable, bool forceToDefault);
	bool IsEnable() const { return m_enabled; }

	float OverrideChangeDuration() const { return m_overrideChangeDuration; }
	void SetOverrideChangeDuration(float seconds) { m_overrideChangeDuration = seconds; }
	Range AngleRange() const { return {m_minAngleRange, m_maxAngleRange}; }
	void SetAngleRange(Range range) { m_minAngleRange = range.min, m_maxAngleRange = range.max; }

private:
	float RestAngle(float overrideShare) const;

	bool m_enabled = true;
	float m_originAngle = 0;
	float m_maxAngleRange = 45, m_minAngleRange = -45;
	std::string m_overrideSensitivity; // path of a preset
	float m_defaultRotation = 0;
	float m_angleRange = 0; // the swing's present offset from rest
	float m_angleAdded = 0; // the push of the last movement
	bool m_isOverride = false;
	float m_overrideRotation = 0;
	Sensitivity m_actualSensitivity{10, 180, 1.2f};
	float m_overrideChangeDuration = 0.5f;
	float m_overrideCtr = 0; // 0 at the default rest angle, 1 at the override
};

} // namespace Kestrane::Fablion
