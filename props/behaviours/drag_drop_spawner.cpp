#include "engine/classes.h"
#include "engine/log.h"
#include "framework/timer.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// Puts something out a moment after the right thing was dropped into it, or onto it.
class FblDragDropSpawner : public FblComponentActive,
						   public IPlaceColliderTrigger,
						   public IMoveColliderChecker,
						   public IUpdateableComponent,
						   public ISurfaceColliderTrigger,
						   public ISurfaceColliderRemoved {
	float m_spawnDelay = 3;
	std::vector<SpawnerPool> m_spawnerList;
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	bool m_spawnUsingSurface = false, m_isFirst = false;
	std::optional<Timer> m_delaySpawn;
	Ref<FblDragDropSpawnerUnit> m_attachedUnit;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_spawnDelay", m_spawnDelay), f("m_spawnerList", m_spawnerList), f("m_spawnPlace", m_spawnPlace);
		f("m_spawnUsingSurface", m_spawnUsingSurface), f("m_isFirst", m_isFirst);
	}

	void OnStartGame() override {
		for (auto& pool : m_spawnerList) pool.Initialize();
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* unit = data.mover.Object().Get<FblDragDropSpawnerUnit>();
		if (unit) Attach(unit);
		else LogInfo("FblDragDropSpawner: this object need FblDragDropSpawnerUnit to start spawn object");
	}
	void OnRemoveItem(const ColliderTriggerData&) override { m_delaySpawn.reset(); }

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (m_spawnUsingSurface) Attach(landed.Owner()->GetFblComponent<FblDragDropSpawnerUnit>());
	}
	void OnObjectRemoved(IGravityable*) override {
		if (m_spawnUsingSurface) Attach(nullptr);
	}

	bool IsValidToCollide(FblPlaceColliderPart& place) override { return place.Object().ChildCount() == 0; }

	// The delay runs at twice the speed of the clock: content is timed for it.
	void UpdateComponent(float dt) override {
		if (m_delaySpawn && !m_delaySpawn->UpdateTimer(dt)) {
			m_delaySpawn.reset();
			SpawnObjectPool();
		}
		if (m_delaySpawn) m_delaySpawn->UpdateTimer(dt);
	}

private:
	void Attach(FblDragDropSpawnerUnit* unit) {
		m_attachedUnit = unit;
		m_delaySpawn.reset();
		if (unit) m_delaySpawn.emplace(m_spawnDelay);
	}

	void SpawnObjectPool() {
		if (!m_attachedUnit || !GameController()) return;
		auto pool = std::ranges::find(m_spawnerList, m_attachedUnit->m_spawnId, &SpawnerPool::m_id);
		FblObject* object =
			pool == m_spawnerList.end() ? nullptr : pool->PutOut(*GameController(), m_spawnPlace, m_isFirst);
		if (!object) return;
		object->RootTransform().SetX(m_attachedUnit->Owner()->RootTransform().X());
		PuffAt(*object);
	}
};

COMPONENT(FblDragDropSpawner)

} // namespace Kestrane::Fablion
