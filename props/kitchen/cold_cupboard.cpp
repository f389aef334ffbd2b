#include "engine/classes.h"
#include "engine/particles.h"
#include "props/behaviours/display.h"
#include "props/behaviours/spawner_pool.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

struct FoodData {
	Ref<SceneObject> m_foodPool; // one kind of food waits on it
	void List(Fields& f) { f("m_foodPool", m_foodPool); }
};

// A cupboard with a picture for each food: a tap opens the door, behind which that food lies. The door shuts when it's
// taken out.
class FblFoodProduce : public FblComponentActive,
					   public IUserInputTap,
					   public ISurfaceColliderRemoved,
					   public IObjFallIntoSurfaceChecker {
	Ref<FblDisplay> m_display;
	std::vector<FoodData> m_foodPoolsData; // in the order of the pictures
	Ref<FblSurfacePart> m_spawnSurface;
	Ref<FblTapArea> m_tapSpawn;
	Ref<SceneObject> m_openDoor, m_closeDoor;
	std::vector<Ref<SceneObject>> m_objectToHideWhenOpen;
	Ref<ParticleSystem> m_smokeParticle;
	std::vector<SpawnerPool> m_pools;
	bool m_isOpen = false;

public:
	void Authored(Fields& f) override {
		f("m_display", m_display), f("m_foodPoolsData", m_foodPoolsData), f("m_spawnSurface", m_spawnSurface);
		f("m_tapSpawn", m_tapSpawn), f("m_openDoor", m_openDoor), f("m_closeDoor", m_closeDoor);
		f("m_objectToHideWhenOpen", m_objectToHideWhenOpen), f("m_smokeParticle", m_smokeParticle);
	}
	void Saved(Fields& f) override { f.Flag("m_isOpen", m_isOpen); }
	void InitComponent() override {
		m_pools.clear();
		for (FoodData& foods : m_foodPoolsData) {
			SpawnerPool& pool = m_pools.emplace_back();
			pool.m_gameObjectPool = foods.m_foodPool;
			pool.Initialize();
		}
		ToggleDoor(false, false);
	}
	void OnStartGame() override {
		bool hasFood = m_spawnSurface && m_spawnSurface->Object().GetBelow<FblObject>();
		ToggleDoor(m_isOpen && hasFood, false);
	}
	void OnTap(Collider2D& pressed) override {
		if (IsActive() && IsOf(pressed, m_tapSpawn) && !m_isOpen && m_display) SpawnFood(m_display->m_imageNum - 1);
	}
	bool IsValidFallingObj(FblObject&) override { return false; } // only what the cupboard gives
	void OnObjectRemoved(IGravityable*) override { ToggleDoor(false, true); }

private:
	void SpawnFood(int index) {
		if (index < 0 || index >= int(m_pools.size()) || !m_pools[index].HasMore()) return;
		ToggleDoor(true, true);
		if (FblObject* food = m_pools[index].PutOut(m_spawnSurface)) PuffAt(*food);
	}
	void ToggleDoor(bool isOpen, bool withSound) {
		m_isOpen = isOpen;
		if (m_closeDoor) m_closeDoor->SetActive(!isOpen);
		if (m_openDoor) m_openDoor->SetActive(isOpen);
		for (SceneObject* hidden : m_objectToHideWhenOpen)
			if (hidden) hidden->SetActive(!isOpen);
		if (m_display) m_display->SetIsActive(!isOpen);
		if (!withSound) return;
		PlaySound(isOpen ? Constants::DefaultFridgeDoorOpenSound : Constants::DefaultFridgeDoorCloseSound);
		if (!m_smokeParticle) return;
		if (isOpen) m_smokeParticle->Play();
		else m_smokeParticle->Stop();
	}
};

COMPONENT(FblFoodProduce)

} // namespace Kestrane::Fablion
