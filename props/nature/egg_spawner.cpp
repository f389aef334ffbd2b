#include "engine/classes.h"
#include "props/behaviours/delayed_spawner.h"
#include "props/nature/animal.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// A nest: an animal that sits on it for a while lays an egg of its kind. The eggs are listed under a word in its name.
class ZorurEggSpawner : public FblDelayedSpawner, public IObjFallIntoSurfaceChecker {
public:
	void AfterInitComponent() override { // one animal in each of its places
		for (auto* places : Owner()->ComponentSystem().GetComponents<FblPlaceCollider>())
			for (auto& place : places->m_unmoveCollideableData) place.m_maxFblObjectChild = 1;
	}
	bool IsValidFallingObj(FblObject& falling) override { return IsExpected(falling); }

protected:
	bool IsExpected(FblObject& object) const override { return object.GetFblComponent<FblAnimal>(); }
	SpawnerPool* PoolFor(FblObject& animal) override {
		for (SpawnerPool& pool : m_spawnerList)
			if (StringExt::Contains(animal.Object().name, pool.m_id)) return &pool;
		return nullptr;
	}
};

COMPONENT(ZorurEggSpawner)

} // namespace Kestrane::Fablion
