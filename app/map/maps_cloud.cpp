#include "engine/classes.h"
#include "engine/interface.h"

namespace Tollmarrow::FablionWorld {

// Clouds that drift to the right without end: a copy follows the picture, one width behind.
class MapsCloud : public Component {
public:
	Ref<SceneObject> m_content;
	float m_multiplier = 1;

	void Authored(Fields& f) override { f("m_content", m_content), f("m_multiplier", m_multiplier); }

	void Started() override {
		if (!m_content) return;
		m_width = Object().Get<RectTransform>()->Size().x;
		m_copy = &Clone(*m_content, &Object());
		Move(*m_copy, -m_width);
	}

	void Step(float dt) override {
		for (SceneObject* clouds : {m_content.Get(), m_copy.Get()})
			if (clouds) Drift(*clouds, dt * 10 * m_multiplier);
	}

private:
	void Drift(SceneObject& clouds, float way) {
		Move(clouds, way);
		if (clouds.LocalPosition().x >= m_width) Move(clouds, -2 * m_width);
	}

	static void Move(SceneObject& clouds, float way) {
		clouds.SetLocalPosition(clouds.LocalPosition() + Vector3(way, 0));
	}

	float m_width = 0;
	Ref<SceneObject> m_copy;
};
COMPONENT(MapsCloud)

} // namespace Tollmarrow::FablionWorld
