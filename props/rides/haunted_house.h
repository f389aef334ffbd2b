#pragma once

#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A scare beside the ghost train's track. The house sets it off when the wagon comes near, and arms it again.
class FblHauntedHouseSpawner : public FblComponentActive {
public:
	void Authored(Fields& f) override {
		f("m_distanceTrigger", m_distanceTrigger), f("m_onStayTrigger", m_onStayTrigger);
		f("m_parentTrigger", m_parentTrigger);
	}
	virtual void TriggerSpawner() = 0;
	virtual void UntriggerSpawner() = 0;

	void Triggered() { CanTrigger = false; }
	void Untrigger() {
		UntriggerSpawner();
		CanTrigger = true;
	}
	Vector2 SpawnPosition() const { // in the space that the wagon moves in
		if (!m_parentTrigger) return Object().LocalPosition().XY();
		return m_parentTrigger->Parent()->PointToLocal(Object().Position().XY());
	}

	float m_distanceTrigger = 0.5f;   // below 0: wherever the wagon is
	bool m_onStayTrigger = false;     // again and again while the wagon is near
	Ref<SceneObject> m_parentTrigger; // the row in which the wagon has to be
	bool CanTrigger = true;
};

} // namespace Kestrane::Fablion
