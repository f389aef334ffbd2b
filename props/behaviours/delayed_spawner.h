#pragma once

#include "framework/timer.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Puts something out a while after somebody came into its place, or onto its surface; what it is depends on who came.
class FblDelayedSpawner : public FblComponentActive,
						  public IPlaceColliderTrigger,
						  public IMoveColliderChecker,
						  public IUpdateableComponent,
						  public ISurfaceColliderTrigger,
						  public ISurfaceColliderRemoved {
public:
	void Authored(Fields& f) override {
		f("m_spawnDelay", m_spawnDelay), f("m_spawnerList", m_spawnerList), f("m_spawnPlace", m_spawnPlace);
		f("m_spawnUsingSurface", m_spawnUsingSurface), f("m_isFirst", m_isFirst);
	}
	void OnStartGame() override {
		for (SpawnerPool& pool : m_spawnerList) pool.Initialize();
	}

	bool IsValidToCollide(FblPlaceColliderPart& place) override { return place.FblObjectCount() == 0; }
	void OnSubmitItem(const ColliderTriggerData& data) override { Attach(&data.mover); }
	void OnRemoveItem(const ColliderTriggerData&) override { m_delaySpawn.reset(); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (m_spawnUsingSurface) Attach(landed.Owner());
	}
	void OnObjectRemoved(IGravityable*) override {
		if (m_spawnUsingSurface) Attach(nullptr);
	}

	void UpdateComponent(float dt) override {
		if (!m_delaySpawn || m_delaySpawn->UpdateTimer(dt)) return;
		m_delaySpawn.reset();
		SpawnObjectPool();
	}

protected:
	virtual SpawnerPool* PoolFor(FblObject& attached) = 0;
	virtual bool IsExpected(FblObject& object) const = 0;
	std::vector<SpawnerPool> m_spawnerList;

private:
	void Attach(FblObject* object) {
		m_attached = object && IsExpected(*object) ? object : nullptr;
		m_delaySpawn.reset();
		if (m_attached) m_delaySpawn.emplace(m_spawnDelay);
	}
	void SpawnObjectPool() {
		SpawnerPool* pool = m_attached && GameController() ? PoolFor(*m_attached) : nullptr;
		FblObject* made = pool ? pool->PutOut(m_spawnPlace) : nullptr;
		if (!made) return;
		made->RootTransform().SetX(m_attached->RootTransform().X());
		bool sitsThere = m_attached->Parenting().GetUnmoveColliderPart() == m_spawnPlace;
		if (!sitsThere) FindRoomOn(*made, *m_spawnPlace); // beside the last one
		PuffAt(*made);
		if (m_isFirst) GameController()->GetLayerController().SetFirstSibling(*made);
	}

	float m_spawnDelay = 3;
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	bool m_spawnUsingSurface = false; // landing counts, too
	bool m_isFirst = false;           // the newest lies behind the others
	std::optional<Timer> m_delaySpawn;
	Ref<FblObject> m_attached;
};

} // namespace Kestrane::Fablion
