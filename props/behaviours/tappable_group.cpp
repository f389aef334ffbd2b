#include "engine/classes.h"
#include "props/behaviours/tappable.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// While one of the tappables below it pauses, the others are deaf, too.
class FblTappableGroup : public FblComponentActive {
	std::vector<BaseReceiverEv> m_reciever; // the events that start such a pause
	std::vector<Ref<FblTappable>> m_tappable;
	bool m_isPausing = false;

public:
	void Authored(Fields& f) override { f("m_reciever", m_reciever); }

	void AfterInitComponent() override {
		Owner()->Parenting().Loop([&](FblObject& child) {
			if (auto* tappable = child.GetFblComponent<FblTappable>()) m_tappable.push_back(tappable);
		});
	}

	// The pause is over, however soon the child left: the tappables themselves were saved deaf.
	void OnStartGame() override {
		if (std::exchange(m_isPausing, false)) EnableAll();
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || !FirstMatch(m_reciever, ev, scope)) return false;
		DisableTappable(ev.m_senderId);
		return true;
	}

	void Saved(Fields& f) override { f.Flag("m_isPausing", m_isPausing); }

private:
	void DisableTappable(const std::string& senderName) {
		auto isSender = [&](FblTappable* tappable) {
			return tappable && StringExt::IsEqual(tappable->Object().name, senderName);
		};
		auto sender = std::ranges::find_if(m_tappable, isSender);
		if (sender == m_tappable.end() || (*sender)->Pause() <= 0) return;
		for (FblTappable* tappable : m_tappable)
			if (tappable && tappable != *sender) tappable->SetIsActive(false);
		m_isPausing = true;
		Start(EnableAfter((*sender)->Pause()));
	}

	Routine EnableAfter(float seconds) {
		co_await Seconds(seconds);
		m_isPausing = false;
		EnableAll();
	}

	void EnableAll() {
		for (FblTappable* tappable : m_tappable)
			if (tappable) tappable->SetIsActive(true);
	}
};

COMPONENT(FblTappableGroup)

} // namespace Kestrane::Fablion
