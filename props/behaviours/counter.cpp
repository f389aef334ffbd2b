#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

struct CounterDeltaEv : BaseReceiverEv {
	bool m_resetFirst = false;
	int m_delta = 0;
	void List(Fields& f) { BaseReceiverEv::List(f), f("m_resetFirst", m_resetFirst), f("m_delta", m_delta); }
};

struct CounterMaxEv : BaseReceiverEv {
	int m_max = 0;
	void List(Fields& f) { BaseReceiverEv::List(f), f("m_max", m_max); }
};

struct CounterTweenEv : BaseReceiverEv {};

// Counts events, and announces the count, a threshold and zero.
class FblCounter : public FblComponentActive {
	std::vector<CounterDeltaEv> m_deltaEvs;
	bool m_hasCountEv = false;
	BaseSenderEv m_onCountedEv; // the count follows its id
	std::vector<CounterMaxEv> m_maxEvs;
	bool m_hasMaxEv = false;
	int m_maxCounter = 0;
	BaseSenderEv m_onExceedMaxEv;
	bool m_hasReachZeroEv = false;
	BaseSenderEv m_onReachZeroEv;
	int m_cur = 0;

public:
	void Authored(Fields& f) override {
		f("m_deltaEvs", m_deltaEvs), f("m_hasCountEv", m_hasCountEv), f("m_onCountedEv", m_onCountedEv),
			f("m_maxEvs", m_maxEvs);
		f("m_hasMaxEv", m_hasMaxEv), f("m_maxCounter", m_maxCounter), f("m_onExceedMaxEv", m_onExceedMaxEv);
		f("m_hasReachZeroEv", m_hasReachZeroEv), f("m_onReachZeroEv", m_onReachZeroEv);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive()) return false;
		if (CounterDeltaEv* delta = FirstMatch(m_deltaEvs, ev, scope)) {
			Count((delta->m_resetFirst ? 0 : m_cur) + delta->m_delta);
			return true;
		}
		CounterMaxEv* max = FirstMatch(m_maxEvs, ev, scope);
		if (max) m_maxCounter = max->m_max;
		return max;
	}

private:
	void Count(int count) {
		m_cur = count;
		if (m_hasMaxEv && m_cur >= m_maxCounter) BroadcastEvent(m_onExceedMaxEv);
		if (m_hasReachZeroEv && m_cur == 0) BroadcastEvent(m_onReachZeroEv);
		if (m_hasCountEv) BroadcastEvent(BaseSenderEv(m_onCountedEv.m_eventId + std::to_string(m_cur)));
	}
};

// Plays a list of tweens, one per event, in turn.
class FblCounterTween : public FblComponentActive {
	std::vector<CounterTweenEv> m_tweenEvs;
	std::vector<std::string> m_tweenIds;
	size_t m_cur = 0;

public:
	void Authored(Fields& f) override { f("m_tweenEvs", m_tweenEvs), f("m_tweenIds", m_tweenIds); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || m_tweenIds.empty() || !FirstMatch(m_tweenEvs, ev, scope)) return false;
		Owner()->Tweener().PlayTween(m_tweenIds[m_cur]);
		m_cur = (m_cur + 1) % m_tweenIds.size();
		return true;
	}
};

COMPONENT(FblCounter)
COMPONENT(FblCounterTween)

} // namespace Kestrane::Fablion
