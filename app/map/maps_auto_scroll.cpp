#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "engine/scroll_view.h"
#include "engine/world.h"
#include "roleplay/model/component.h"

namespace Tollmarrow::FablionWorld {

using namespace Kestrane::Fablion;

// Shows the child round when the map is opened: glides from one end of it towards the other. A finger ends it.
class MapsAutoScroll : public FblComponentActive, public IUpdateableComponent {
public:
	BaseReceiverEv m_autoScrollEv;
	Vector2 m_from, m_to; // how far the map is scrolled, from its upper left end
	float m_duration = 3;

	void Authored(Fields& f) override {
		f("m_autoScrollEv", m_autoScrollEv), f("m_from", m_from), f("m_to", m_to), f("m_duration", m_duration);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!m_autoScrollEv.Matches(ev, scope)) return false;
		m_left = m_duration;
		ShowWay();
		return true;
	}

	void UpdateComponent(float dt) override {
		bool isCovered = Engine()->GetSystem<SceneTransition::SceneTransitionManager>()->IsRunning();
		if (m_left <= 0 || isCovered) return;
		m_left = World::Current().pointer.Touched() ? 0 : std::max(m_left - dt, 0.0f);
		if (m_left > 0) ShowWay();
	}

private:
	void ShowWay() {
		float share = 1 - m_left / m_duration;
		Object().Get<ScrollView>()->ScrollTo(m_from + (m_to - m_from) * (share * share * (3 - 2 * share)));
	}

	float m_left = 0; // seconds
};
COMPONENT(MapsAutoScroll)

} // namespace Tollmarrow::FablionWorld
