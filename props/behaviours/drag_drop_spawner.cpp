#include "engine/classes.h"
#include "engine/log.h"
#include "props/behaviours/delayed_spawner.h"

namespace Kestrane::Fablion {

// Puts something out a moment after the right thing was dropped into it, or onto it.
class FblDragDropSpawner : public FblDelayedSpawner {
public:
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (IsExpected(data.mover)) FblDelayedSpawner::OnSubmitItem(data);
		else LogInfo("FblDragDropSpawner: this object need FblDragDropSpawnerUnit to start spawn object");
	}
	// The delay runs at twice the speed of the clock: content is timed for it.
	void UpdateComponent(float dt) override { FblDelayedSpawner::UpdateComponent(2 * dt); }

protected:
	bool IsExpected(FblObject& object) const override { return object.GetFblComponent<FblDragDropSpawnerUnit>(); }
	SpawnerPool* PoolFor(FblObject& attached) override {
		const std::string& id = attached.GetFblComponent<FblDragDropSpawnerUnit>()->m_spawnId;
		auto pool = std::ranges::find(m_spawnerList, id, &SpawnerPool::m_id);
		return pool == m_spawnerList.end() ? nullptr : &*pool;
	}
};

COMPONENT(FblDragDropSpawner)

} // namespace Kestrane::Fablion
