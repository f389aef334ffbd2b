#include "engine/classes.h"
#include "outreach/rate_game_manager.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

using RateGameSystem::RateGameManager;

// Counts what happens in a location towards the question about stars.
class FblRateGameCounter : public FblComponentActive {
public:
	std::vector<BaseReceiverEv> m_onAddCount;
	BaseSenderEv m_onExceedMaxEv; // it is time to ask

	void Authored(Fields& f) override { f("m_onAddCount", m_onAddCount), f("m_onExceedMaxEv", m_onExceedMaxEv); }
	void InitComponent() override { m_system = Engine()->GetSystem<RateGameManager>(); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || !m_system || !FirstMatch(m_onAddCount, ev, scope)) return false;
		m_system->AddCount();
		if (m_system->IsExceedCounter()) BroadcastEvent(m_onExceedMaxEv);
		return true;
	}

private:
	Ref<RateGameManager> m_system;
};
COMPONENT(FblRateGameCounter)

// Asks for stars when something happens in a location.
class FblShowRateGame : public FblComponentActive {
public:
	std::vector<BaseReceiverEv> m_shouldShowRateGame;
	bool m_isCheckCounter = false; // only when it is time

	void Authored(Fields& f) override {
		f("m_shouldShowRateGame", m_shouldShowRateGame), f("m_isCheckCounter", m_isCheckCounter);
	}
	void InitComponent() override { m_system = Engine()->GetSystem<RateGameManager>(); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || !m_system || !FirstMatch(m_shouldShowRateGame, ev, scope)) return false;
		m_system->Show(m_isCheckCounter);
		return true;
	}

private:
	Ref<RateGameManager> m_system;
};
COMPONENT(FblShowRateGame)

} // namespace Kestrane::Fablion
