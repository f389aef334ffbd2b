#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/log.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Its children turn as far as it is moved along, whatever moves it.
class RollingWheels : public FblComponentActive, public IUpdateableComponent {
	std::vector<std::pair<Ref<SceneObject>, float>> m_wheels; // with their widths
	float m_lastX = 0;

public:
	void OnStartGame() override {
		m_wheels.clear();
		for (SceneObject* wheel : Object().Children())
			if (auto* picture = wheel->Get<SpriteRenderer>())
				m_wheels.push_back({wheel, std::max(picture->WorldBounds().size.x, 0.1f)});
		if (m_wheels.empty()) ReportProblem("no wheel has a picture", &Object());
		m_lastX = Object().Position().x;
	}
	void UpdateComponent(float) override {
		float way = Object().Position().x - m_lastX;
		m_lastX += way;
		if (way == 0 || std::fabs(way) > 5) return; // set down elsewhere
		for (auto& [wheel, width] : m_wheels)
			if (wheel) wheel->SetLocalAngle(wheel->LocalAngle() - way / (Pi * width) * 360);
	}
};

COMPONENT(RollingWheels)

} // namespace Kestrane::Fablion
