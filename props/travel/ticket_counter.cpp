#include "engine/classes.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// Lets its object into the places that scan it. Nothing else goes there.
class ScannableTicket : public FblComponentActive {
	std::string m_placeColliderTarget; // how the names of those places begin

public:
	void Authored(Fields& f) override { f("m_placeColliderTarget", m_placeColliderTarget); }
	void InitComponent() override { InitColliderAndStickable(); }

private:
	void InitColliderAndStickable() {
		std::string event = "ev_stick_" + m_placeColliderTarget;
		FitInto(*Owner(), m_placeColliderTarget, event, event);
	}
};

// Reads the ticket that was laid on its glass, then lets it drop.
class TicketCounter : public FblComponentActive, public IPlaceColliderTrigger {
	std::vector<SfxData> m_onScanSfx{{"scan", ""}};
	Ref<FblObject> m_scanned; // lies there now

public:
	void Authored(Fields& f) override { f("m_onScanSfx", m_onScanSfx); }
	void OnStartGame() override {                           // the child left while one was being read
		Owner()->Parenting().Loop([this](FblObject& held) { // what lies on top isn't read
			if (dynamic_cast<FblPlaceColliderPart*>(held.Parenting().GetUnmoveColliderPart())) Take(held);
		});
	}
	void OnSubmitItem(const ColliderTriggerData& data) override { Take(data.mover); }
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (m_scanned == &data.mover) m_scanned = nullptr;
	}

private:
	void Take(FblObject& ticket) {
		m_scanned = &ticket;
		Start(ScanProgress(&ticket));
	}
	Routine ScanProgress(Ref<FblObject> ticket) {
		co_await NextStep();
		while (ticket && ticket->IsInAction) co_await NextStep(); // it still glides there
		if (!ticket || ticket != m_scanned) co_return;
		PlaySounds(m_onScanSfx, true);
		co_await Owner()->Tweener().Played("tw_scan");
		if (ticket && ticket == m_scanned) LetFall(*ticket);
	}
};

COMPONENT(ScannableTicket)
COMPONENT(TicketCounter)

} // namespace Kestrane::Fablion
