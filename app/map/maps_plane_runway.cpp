#include "engine/classes.h"
#include "engine/interface.h"

namespace Tollmarrow::FablionWorld {

// Lights that chase each other along the runway: "Glow0", "Glow1" ... of both groups.
class MapsPlaneRunway : public Component {
public:
	Ref<SceneObject> m_backGroup, m_frontGroup;
	float m_glowAnimSpeed = 0.2f; // seconds a step

	void Authored(Fields& f) override {
		f("m_backGroup", m_backGroup), f("m_frontGroup", m_frontGroup), f("m_glowAnimSpeed", m_glowAnimSpeed);
	}

	void Started() override {
		if (m_backGroup && m_frontGroup) Start(Play());
	}

private:
	Routine Play() {
		int total = int(m_backGroup->ChildCount());
		for (int lit = 0;; lit = lit < total ? lit + 1 : 0) { // all are dark for one step of each round
			Show(lit > 0 ? lit - 1 : total - 1, false);
			Show(lit, true);
			co_await Seconds(m_glowAnimSpeed);
		}
	}

	void Show(int index, bool isLit) {
		for (SceneObject* group : {m_backGroup.Get(), m_frontGroup.Get()})
			if (SceneObject* light = group ? group->FindChild("Glow" + std::to_string(index)) : nullptr)
				light->Get<Image>()->color.a = isLit;
	}
};
COMPONENT(MapsPlaneRunway)

} // namespace Tollmarrow::FablionWorld
