#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "props/nature/animal.h"
#include "roleplay/interaction/gravity_controller.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// A nest: an animal that sits on it for a while lays an egg of its kind.
class ZorurEggSpawner : public FblComponentActive,
						public IPlaceColliderTrigger,
						public IMoveColliderChecker,
						public IUpdateableComponent,
						public ISurfaceColliderTrigger,
						public ISurfaceColliderRemoved,
						public IObjFallIntoSurfaceChecker {
	float m_spawnDelay = 3;
	std::vector<SpawnerPool> m_spawnerList; // eggs, under a word in the animal's name
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	bool m_spawnUsingSurface = false; // landing on the nest counts, too
	bool m_isFirst = false;           // eggs lie behind the others
	std::optional<Timer> m_delaySpawn;
	Ref<FblAnimal> m_attachedUnit;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_spawnDelay", m_spawnDelay), f("m_spawnerList", m_spawnerList), f("m_spawnPlace", m_spawnPlace);
		f("m_spawnUsingSurface", m_spawnUsingSurface), f("m_isFirst", m_isFirst);
	}
	void OnStartGame() override {
		for (SpawnerPool& pool : m_spawnerList) pool.Initialize();
	}

	bool IsValidFallingObj(FblObject& falling) override { return falling.GetFblComponent<FblAnimal>(); }
	bool IsValidToCollide(FblPlaceColliderPart& place) override { return place.Object().ChildCount() == 0; }

	void OnSubmitItem(const ColliderTriggerData& data) override { Attach(data.mover); }
	void OnRemoveItem(const ColliderTriggerData&) override { m_delaySpawn.reset(); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (m_spawnUsingSurface) Attach(*landed.Owner());
	}
	void OnObjectRemoved(IGravityable*) override {
		if (!m_spawnUsingSurface) return;
		m_attachedUnit = nullptr;
		m_delaySpawn.reset();
	}

	void UpdateComponent(float dt) override {
		if (!m_delaySpawn || m_delaySpawn->UpdateTimer(dt)) return;
		m_delaySpawn.reset();
		LayEgg();
	}

private:
	void Attach(FblObject& object) {
		m_attachedUnit = object.GetFblComponent<FblAnimal>();
		if (m_attachedUnit) m_delaySpawn.emplace(m_spawnDelay);
	}
	void LayEgg() {
		if (!m_attachedUnit) return;
		FblObject& animal = *m_attachedUnit->Owner();
		std::string name = StringExt::ToLower(animal.Object().name);
		auto pool = std::ranges::find_if(
			m_spawnerList, [&](SpawnerPool& pool) { return name.find(pool.m_id) != std::string::npos; });
		FblObject* egg = pool == m_spawnerList.end() ? nullptr : pool->PutOut(*GameController(), m_spawnPlace, m_isFirst);
		if (!egg) return;
		Vector3 at = egg->RootTransform().Pos();
		egg->Object().SetPosition({animal.RootTransform().Pos().x, at.y, at.z});
		PuffAt(*egg);
	}
};

COMPONENT(ZorurEggSpawner)

} // namespace Kestrane::Fablion
