#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// A cover: while it is on, the places below it take nothing. It is on at every start, and comes and goes by events.
class FblTapBlocker : public FblComponentActive, public IUserInputTap, public IUnmoveColliderDisabler {
	std::vector<Ref<FblUnmoveCollider>> m_blockedCollider;
	std::vector<BaseReceiverEv> m_unblockEvs, m_blockEvs;
	bool m_isCovered = false;

public:
	void Authored(Fields& f) override {
		f("m_blockedCollider", m_blockedCollider), f("m_unblockEvs", m_unblockEvs), f("m_blockEvs", m_blockEvs);
	}

	void AfterInitComponent() override {
		m_isCovered = false;
		SetCovering(true);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		bool unblocks = FirstMatch(m_unblockEvs, ev, scope);
		if (!unblocks && !FirstMatch(m_blockEvs, ev, scope)) return false;
		m_isCovered = unblocks; // the state is applied again, whatever it was
		SetCovering(!unblocks);
		return true;
	}

	void OnTap(Collider2D&) override {} // takes the taps that land on it

private:
	void SetCovering(bool isCovering) {
		if (isCovering == m_isCovered) return;
		m_isCovered = isCovering;
		Owner()->Object().SetActive(isCovering);
		for (FblUnmoveCollider* collider : m_blockedCollider) {
			if (!collider) continue;
			if (isCovering) collider->AddDisabler(*this, true);
			else collider->RemoveDisabler(*this);
			BlockHeldPlaces(*collider->Owner(), *this, isCovering);
		}
	}
};

COMPONENT(FblTapBlocker)

} // namespace Kestrane::Fablion
