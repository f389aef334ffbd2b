#include "engine/classes.h"
#include "engine/log.h"
#include "props/home/game_navigation.h"

namespace Kestrane::Fablion {

// Leads to another location when an event comes, such as that of a bus that has closed its doors.
class FblGameNavigationWithEvent : public FblComponentActive, public IWayOut {
public:
	std::string m_sceneID; // the location's id, in any case
	std::string m_tapSfx;
	std::vector<BaseReceiverEv> m_reciever;
	float m_delay = 0.2f; // seconds

	void Authored(Fields& f) override {
		f("m_sceneID", m_sceneID), f("m_tapSfx", m_tapSfx), f("m_reciever", m_reciever), f("m_delay", m_delay);
	}

	std::string Location() const override { return m_sceneID; }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || !FirstMatch(m_reciever, ev, scope)) return false;
		PlaySound(m_tapSfx);
		Start(GoSoon());
		return true;
	}

private:
	Routine GoSoon() {
		if (m_delay > 0) co_await Seconds(m_delay);
		LogInfo("Go to scene");
		if (GameController()) GoToScene(*GameController(), m_sceneID);
	}
};
COMPONENT(FblGameNavigationWithEvent)

} // namespace Kestrane::Fablion
