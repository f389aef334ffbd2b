#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

struct VisibilityEv : ActivatorEv {
	Ref<SceneObject> m_otherObject; // none: the component's own scene object
	void List(Fields& f) { ActivatorEv::List(f), f("m_otherObject", m_otherObject); }
};

// Shows and hides objects by events. One that is hidden still hears, and can show itself again.
class FblActivator : public FblComponentActive {
	std::vector<VisibilityEv> m_visibilityEv;

public:
	void Authored(Fields& f) override { f("m_visibilityEv", m_visibilityEv); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		VisibilityEv* filter = IsActive() ? FirstMatch(m_visibilityEv, ev, scope) : nullptr;
		if (!filter) return false;
		SceneObject* other = filter->m_otherObject;
		(other ? *other : Owner()->Object()).SetActive(filter->m_flag);
		return true;
	}
};

COMPONENT(FblActivator)

} // namespace Kestrane::Fablion
