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
		f("m_randomNumberEvs", m_randomNumberEvs), f("m_randomOnStart", m_randomOnStart);
		f("m_minNumber", m_minNumber), f("m_maxNumber", m_maxNumber);
	}

	void OnStartGame() override {
		if (m_randomOnStart && IsActive() && m_minNumber <= m_maxNumber)
			GenerateRandomEvent(BaseSenderEv("ev_startrandom"), GetRandom(m_minNumber, m_maxNumber));
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		RandomNumberEvent* filter = IsActive() ? FirstMatch(m_randomNumberEvs, ev, scope) : nullptr;
		if (!filter) return false;
		auto& answer = filter->m_onRandomNumberEv;
		if (answer.m_minNumber <= answer.m_maxNumber)
			GenerateRandomEvent(answer, GetRandom(answer.m_minNumber, answer.m_maxNumber));
		return true;
	}

private:
	static int GetRandom(int min, int max) { return RandomInt(min, max + 1); }
	void GenerateRandomEvent(const BaseSenderEv& ev, int number) {
		BroadcastEvent(BaseSenderEv(ev.m_eventId + std::to_string(number)));
	}
};

COMPONENT(FblRandomNumber)

} // namespace Kestrane::Fablion
