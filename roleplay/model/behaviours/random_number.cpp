#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Answers events with an event that ends in a random number.
class FblRandomNumber : public FblComponentActive {
	struct RandomNumberSenderEv : BaseSenderEv {
		int m_minNumber = 0, m_maxNumber = 0;
		void List(Fields& f) { BaseSenderEv::List(f), f("m_minNumber", m_minNumber), f("m_maxNumber", m_maxNumber); }
	};
	struct RandomNumberEvent : BaseReceiverEv {
		RandomNumberSenderEv m_onRandomNumberEv;
		void List(Fields& f) { BaseReceiverEv::List(f), f("m_onRandomNumberEv", m_onRandomNumberEv); }
	};

	std::vector<RandomNumberEvent> m_randomNumberEvs;
	bool m_randomOnStart = false;
	int m_minNumber = 0, m_maxNumber = 0;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_randomNumberEvs", m_randomNumberEvs), f("m_randomOnStart", m_randomOnStart);
		f("m_minNumber", m_minNumber), f("m_maxNumber", m_maxNumber);
	}

	void OnStartGame() override {
		if (m_randomOnStart && IsActive()) Send("ev_startrandom", m_minNumber, m_maxNumber);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		FblComponentActive::OnReceiveEvent(ev, scope);
		RandomNumberEvent* filter = IsActive() ? FirstMatch(m_randomNumberEvs, ev, scope) : nullptr;
		if (!filter) return false;
		auto& answer = filter->m_onRandomNumberEv;
		Send(answer.m_eventId, answer.m_minNumber, answer.m_maxNumber);
		return true;
	}

private:
	void Send(const std::string& stem, int min, int max) {
		if (min <= max) BroadcastEvent(BaseSenderEv(stem + std::to_string(RandomInt(min, max + 1))));
	}
};

COMPONENT(FblRandomNumber)

} // namespace Kestrane::Fablion
