#include "engine/classes.h"
#include "props/clinic/first_aid.h"
#include "props/kitchen/scooper.h"

namespace Kestrane::Fablion {

// Picks up the first small thing that it is carried over. With a pad between its jaws it treats wounds.
class FblTweezer : public FblScooper, public IObjStickIntoPlaceColChecker {
	bool m_isUsingPlaceCollider = false;    // things go into the jaws, not onto the scoop's surface
	Ref<FblPlaceColliderPart> m_scoopPlace; // the jaws

public:
	void Authored(Fields& f) override {
		FblScooper::Authored(f);
		f("m_isUsingPlaceCollider", m_isUsingPlaceCollider), f("m_scoopPlace", m_scoopPlace);
	}
	void OnDragged(const ColliderTriggerData& contact) override {
		FblScoopable* held = Held();
		auto* cotton = held ? held->Owner()->GetFblComponent<FblCotton>() : nullptr;
		if (cotton && contact.place.starts_with("WoundCollider")) cotton->OnDragged(contact);
		if (held) return;
		if (!m_isUsingPlaceCollider) return FblScooper::OnDragged(contact);
		auto* item = contact.placeOwner.GetFblComponent<FblScoopable>();
		if (item && m_scoopPlace) item->Attach(*m_scoopPlace);
	}
	bool IsValidStickingObj(FblObject& object) override { return object.GetFblComponent<FblScoopable>() && !Held(); }

private:
	FblScoopable* Held() const {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (auto* item = held ? held->GetFblComponent<FblScoopable>() : nullptr) return item;
		return nullptr;
	}
};

COMPONENT(FblTweezer)

} // namespace Kestrane::Fablion
