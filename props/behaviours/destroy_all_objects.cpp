#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

// Trashes everything that rests in some of its object's places or surfaces, when an event says so.
class DestroyAllObjects : public FblComponentActive {
	std::vector<BaseReceiverEv> m_onDestroy;
	std::vector<ObjectType> m_onlyTypes; // of things; none: all go

protected:
	std::vector<Ref<FblUnmoveColliderPart>> m_partRefs;

public:
	void Authored(Fields& f) override { f("m_onDestroy", m_onDestroy), f("m_onlyTypes", m_onlyTypes); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		for (auto& filter : m_onDestroy)
			if (filter.Matches(ev, scope)) Destroy();
		return false;
	}

	void Destroy() {
		std::vector<Ref<FblObject>> resting;
		Owner()->Parenting().Loop([&](FblObject& child) {
			for (FblUnmoveColliderPart* part : m_partRefs)
				if (part && child.RootTransform().GetParent() == &part->Object() && IsMeant(child))
					resting.push_back(&child);
		});
		for (FblObject* object : resting)
			if (object && !object->Trashed) GameController()->GetDestructionController().ToTrash(*object);
	}

private:
	bool IsMeant(FblObject& resting) const {
		auto* mover = resting.GetFblComponent<FblMoveCollider>();
		auto fits = [&](ObjectType type) { return mover && mover->HasType(type); };
		return resting.GetFblComponent<FblDestroyable>() && !CarriesLife(resting) &&
			(m_onlyTypes.empty() || std::ranges::any_of(m_onlyTypes, fits));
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
