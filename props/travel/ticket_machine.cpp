#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A tap prints the next ticket. It hangs out of the slot until somebody takes it; before that there is no other.
class FblTicketMachine : public FblComponentActive, public IUserInputTap {
	static constexpr const char* m_eject = "tw_eject";
	SpawnerPool m_tickets;
	Ref<SceneObject> m_ticketExit; // pushes the ticket out
	std::vector<SfxData> m_onTapSfx, m_onPrintSfx;
	Ref<FblObject> m_currentTicket; // in the slot
	Vector2 m_exitOrigin;

public:
	void Authored(Fields& f) override {
		f("m_ticketPool", m_tickets.m_gameObjectPool), f("m_ticketExit", m_ticketExit);
		f("m_onTapSfx", m_onTapSfx), f("m_onPrintSfx", m_onPrintSfx);
	}
	void AfterInitComponent() override {
		if (m_ticketExit) m_exitOrigin = m_ticketExit->LocalPosition().XY();
	}
	void Saved(Fields& f) override { f("m_exitOrigin", m_exitOrigin); } // a ticket may have pushed it out
	void OnStartGame() override {
		m_tickets.Initialize();
		auto printed = HeldIn(m_ticketExit, *Owner());
		if (printed.empty()) return;
		SetCurrentTicket(*printed.back());
		Owner()->Tweener().ShowEnd(m_eject);
	}

	void OnTap(Collider2D&) override {
		if (m_currentTicket || !m_ticketExit || Owner()->Tweener().IsTweenPlaying(m_eject)) return;
		PlaySounds(m_onTapSfx);
		if (FblObject* next = m_tickets.Take()) Print(*next);
	}

private:
	void Print(FblObject& ticket) {
		GameController()->GetLayerController().ChangeParent(ticket, *m_ticketExit, 0);
		ticket.RootTransform().SetLocalPos({});
		SetCurrentTicket(ticket);
		PlaySounds(m_onPrintSfx);
		Owner()->Tweener().PlayTween(m_eject);
	}

	void SetCurrentTicket(FblObject& ticket) {
		m_currentTicket = &ticket;
		Start(CurrentTicketChecker());
	}
	Routine CurrentTicketChecker() {
		while (m_currentTicket && m_currentTicket->Object().IsBelow(*m_ticketExit)) co_await NextStep();
		m_currentTicket = nullptr;
		Owner()->Tweener().StopTween(m_eject); // quick fingers take it before it is out
		m_ticketExit->SetLocalPosition(m_exitOrigin);
	}
};

COMPONENT(FblTicketMachine)

} // namespace Kestrane::Fablion
