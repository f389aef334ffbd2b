#include "engine/classes.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// Trashes everything that rests in some of its object's places or surfaces, when an event says so.
class DestroyAllObjects : public FblComponentActive {
	std::vector<BaseReceiverEv> m_onDestroy;

protected:
	std::vector<Ref<FblUnmoveColliderPart>> m_partRefs;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_onDestroy", m_onDestroy);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		FblComponentActive::OnReceiveEvent(ev, scope);
		for (auto& filter : m_onDestroy)
			if (filter.Matches(ev, scope)) Destroy();
		return false;
	}

	void Destroy() {
		std::vector<Ref<FblObject>> resting;
		Owner()->Parenting().Loop([&](FblObject& child) {
			for (FblUnmoveColliderPart* part : m_partRefs)
				if (part && child.RootTransform().GetParent() == &part->Object() &&
					child.GetFblComponent<FblDestroyable>())
					resting.push_back(&child);
		});
		for (FblObject* object : resting)
			if (object && !object->Trashed) GameController()->GetDestructionController().ToTrash(*object);
	}
};

class FblDestroyaAllObjectsInUnMoveCollider : public DestroyAllObjects {
public:
	void Authored(Fields& f) override {
		DestroyAllObjects::Authored(f);
		m_partRefs.resize(1);
		f("m_partRef", m_partRefs[0]);
	}
};

class FblDestroyAllObjectsInMultiUnMoveCollider : public DestroyAllObjects {
public:
	void Authored(Fields& f) override {
		DestroyAllObjects::Authored(f);
		f("m_partRefs", m_partRefs);
	}
};

COMPONENT(FblDestroyaAllObjectsInUnMoveCollider)
COMPONENT(FblDestroyAllObjectsInMultiUnMoveCollider)

} // namespace Kestrane::Fablion
