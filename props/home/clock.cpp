#include "engine/clock.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "framework/timer.h"
#include "roleplay/model/component.h"
#include <cstdio>

namespace Kestrane::Fablion {

// Shows the device's own time, with hands or with digits.
class FblClock : public FblComponentBase, public IUpdateableComponent {
	Ref<SceneObject> m_hour, m_minute; // turn about their own middles; 12 is up
	int m_minutesOffset = 0, m_hoursOffset = 0;
	Ref<Text> m_text;
	std::optional<Timer> m_timer; // none: the time was never shown

public:
	void Authored(Fields& f) override {
		f("m_hour", m_hour), f("m_minute", m_minute), f("m_text", m_text);
		f("m_minutesOffset", m_minutesOffset), f("m_hoursOffset", m_hoursOffset);
	}

	void UpdateComponent(float dt) override {
		if (m_timer && m_timer->UpdateTimer(dt)) return;
		m_timer.emplace(60);
		UpdateClock(LocalTime());
	}

private:
	void UpdateClock(const DateTime& now) {
		if (m_text) {
			char digits[16];
			std::snprintf(digits, sizeof digits, "%02d:%02d", now.hour, now.minute);
			m_text->text = digits;
			return;
		}
		float minutes = float(now.minute + m_minutesOffset), hours = float((now.hour + m_hoursOffset) % 12);
		if (m_minute) m_minute->SetLocalAngle(-6 * minutes);
		if (m_hour) m_hour->SetLocalAngle(-30 * (minutes / 60 + hours));
	}
};

COMPONENT(FblClock)

} // namespace Kestrane::Fablion
