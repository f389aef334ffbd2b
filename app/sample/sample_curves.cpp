#include "engine/classes.h"
#include "engine/draw.h"
#include "tween/easing.h"

namespace Tollmarrow::Fablion {

using Kestrane::CEasings;
using Kestrane::Easing;

// All curves side by side: one little picture each, which climbs along its own.
class SampleCurves : public Component {
public:
	Ref<SceneObject> m_mark; // the first picture, with its name below it; copied for the others
	float m_distance = 0.5f; // they all fit on a tablet
	float m_height = 1.8f;
	float m_duration = 2, m_pause = 0.6f;

	void Authored(Fields& f) override {
		f("m_mark", m_mark);
		f("m_distance", m_distance);
		f("m_height", m_height);
		f("m_duration", m_duration);
		f("m_pause", m_pause);
	}

	void Started() override {
		if (!m_mark) return;
		auto names = NamesOf(Easing::Linear);
		for (size_t i = 0; i < names.size(); i++) {
			SceneObject& mark = i == 0 ? *m_mark : Clone(*m_mark, &Object());
			mark.SetLocalPosition({(float(i) - float(names.size() - 1) / 2) * m_distance, 0});
			if (auto* label = mark.GetBelow<Text>()) label->text = names[i];
			if (auto* picture = mark.GetBelow<SpriteRenderer>()) m_pictures.push_back(&picture->Object());
		}
	}

	void Step(float dt) override {
		m_time = std::fmod(m_time + dt, m_duration + m_pause);
		float progress = std::min(m_time / m_duration, 1.0f);
		for (size_t i = 0; i < m_pictures.size(); i++)
			m_pictures[i]->SetLocalPosition({0, m_height * CEasings::GetEasing(progress, Easing(i))});
	}

private:
	std::vector<Ref<SceneObject>> m_pictures;
	float m_time = 0;
};
COMPONENT(SampleCurves)

} // namespace Tollmarrow::Fablion
