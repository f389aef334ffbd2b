#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/own_tree.h"

namespace Kestrane::Fablion {

class FblWaitingListTicket : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_index", m_index); }
	int m_index = 0; // of its number's picture on the display
};

class FblWaitingListText : public FblComponentActive {
	Ref<SpriteRenderer> m_sprite;
	std::vector<SpritePtr> m_sprites; // a number each

public:
	void Authored(Fields& f) override { f("m_sprite", m_sprite), f("m_sprites", m_sprites); }
	void SetText(int index) {
		if (m_sprite && index >= 0 && index < int(m_sprites.size())) m_sprite->sprite = m_sprites[size_t(index)];
	}
};

// Who is next? A tap pushes a numbered ticket out of the slot, where it hangs until somebody takes it, or the next one
// pushes it off. On the next visit the one that still hangs there is in the machine again.
class FblWaitingListGenerator : public FblComponentActive, public IUserInputTap {
	Ref<SceneObject> m_ticketPlace; // holds the tickets
	Vector2 m_basePos, m_targetPos; // of a ticket in the slot, and out of it
	Ref<FblWaitingListText> m_text; // the display
	std::string m_isAnimating;      // the ticket that is on its way out; empty: none
	SpawnerPool m_tickets;

public:
	void Authored(Fields& f) override {
		f("m_ticketPlace", m_ticketPlace), f("m_basePos", m_basePos), f("m_targetPos", m_targetPos);
		f("m_text", m_text);
	}
	void Saved(Fields& f) override { f("m_animating", m_isAnimating); }

	void OnStartGame() override {
		for (FblObject* ticket : HeldIn(m_ticketPlace, *Owner())) {
			bool isPrinted = ticket->Object().name == m_isAnimating; // the last visit ended just then
			ticket->Object().SetActive(isPrinted);
			FblUtils::SetMasked(*ticket, !isPrinted);
			if (isPrinted) ticket->RootTransform().SetLocalPos(m_targetPos);
			else m_tickets.ObjectsList.push_back(ticket);
		}
		m_isAnimating = "";
	}
	void OnTap(Collider2D&) override {
		FblObject* next = IsActive() && m_isAnimating.empty() ? m_tickets.Take() : nullptr;
		if (!next) return;
		PlaySound("printer");
		Start(Print(*next));
	}

private:
	Routine Print(FblObject& ticket) {
		m_isAnimating = ticket.Object().name;
		ticket.IsInAction = true;
		auto* number = ticket.GetFblComponent<FblWaitingListTicket>();
		if (m_text && number) m_text->SetText(number->m_index);
		auto move = [&ticket](Vector2 at) { ticket.RootTransform().SetLocalPos(at); };
		co_await Glide(m_basePos, m_targetPos, 1, move, Easing::OutQuad);
		m_isAnimating = "";
		ticket.IsInAction = false;
		FblUtils::SetMasked(ticket, false);
		for (FblObject* last : HeldIn(m_ticketPlace, *Owner()))
			if (last != &ticket && last->Object().IsActive()) LetGo(*last);
	}
};

COMPONENT(FblWaitingListTicket)
COMPONENT(FblWaitingListText)
COMPONENT(FblWaitingListGenerator)

} // namespace Kestrane::Fablion
