#include "engine/classes.h"
#include "engine/log.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Swallows a thing, waits, and gives out what belongs to it when its button is tapped.
class FblDragDropTapSpawner : public FblComponentActive,
							  public IPlaceColliderTrigger,
							  public IObjStickIntoPlaceColChecker,
							  public IUserInputTap {
	Ref<FblTapArea> m_spawnButton;
	std::vector<ObjectType> m_allowedObjects;
	std::vector<SpawnerPool> m_spawnerDataList;
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	std::vector<SfxData> m_sfxs;
	std::string m_tweenIdle = "tw_idle", m_tweenNormalize = "tw_normalize";
	int m_objectToSpawn = -1; // the pool that waits for the button

public:
	void Authored(Fields& f) override {
		f("m_spawnButton", m_spawnButton), f("m_allowedObjects", m_allowedObjects),
			f("m_spawnerDataList", m_spawnerDataList);
		f("m_spawnPlace", m_spawnPlace), f("m_sfxs", m_sfxs), f("m_tweenIdle", m_tweenIdle),
			f("m_tweenNormalize", m_tweenNormalize);
	}

	void OnStartGame() override {
		for (auto& pool : m_spawnerDataList) pool.Initialize();
	}

	int ObjectToSpawnIndex() const { return m_objectToSpawn; }

	// Only asks: a unit that is merely dragged past must not block the machine.
	bool IsValidStickingObj(FblObject& obj) override {
		auto* mover = obj.GetFblComponent<FblMoveCollider>();
		if (!mover || m_objectToSpawn != -1) return false;
		auto isAllowed = [&](ObjectType type) {
			return std::ranges::find(m_allowedObjects, type) != m_allowedObjects.end();
		};
		return std::ranges::any_of(mover->m_moveCollideableData.m_objectType, isAllowed) && PoolFor(obj) != -1;
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		m_objectToSpawn = PoolFor(data.mover);
		auto* place = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (place && GameController())
			GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *place, [this] {
				if (m_objectToSpawn == -1) return; // the button was quicker
				Owner()->Tweener().PlayTween(m_tweenIdle);
			});
	}

	void OnTap(Collider2D& pressed) override {
		if (!IsOf(pressed, m_spawnButton) || m_objectToSpawn == -1) return;
		Owner()->Tweener().StopTween(m_tweenIdle);
		Owner()->Tweener().PlayTween(m_tweenNormalize);
		SpawnObjectPool();
		PlaySounds(m_sfxs);
	}

	void SpawnObjectPool() {
		int pool = std::exchange(m_objectToSpawn, -1);
		if (pool != -1) m_spawnerDataList[pool].ServeNext(m_spawnPlace);
	}

	void Saved(Fields& f) override { f("m_objectToSpawnIndex", m_objectToSpawn); }
	void OnLoaded() override {
		if (m_objectToSpawn < 0 || m_objectToSpawn >= int(m_spawnerDataList.size())) m_objectToSpawn = -1;
		else Owner()->Tweener().PlayTween(m_tweenIdle);
	}

private:
	// A pool without an id is for things without one.
	int PoolFor(FblObject& swallowed) const {
		auto* unit = swallowed.GetFblComponent<FblDragDropSpawnerUnit>();
		std::string spawnId = unit ? unit->m_spawnId : "";
		for (size_t i = 0; i < m_spawnerDataList.size(); i++) {
			LogInfo(spawnId + " - " + m_spawnerDataList[i].m_id);
			if (StringExt::IsEqual(m_spawnerDataList[i].m_id, spawnId)) return int(i);
		}
		return -1;
	}
};

COMPONENT(FblDragDropTapSpawner)

} // namespace Kestrane::Fablion
