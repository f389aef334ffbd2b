#include "engine/classes.h"
#include "props/behaviours/auto_tween.h"
#include "props/behaviours/spawner_pool.h"
#include "props/kitchen/cooker.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// Eats all food, and what can be cooked besides, chews, and puts out a pellet for it.
class FblPelletMachine : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
	SpawnerPool m_targetSpawns;
	Ref<FblSurfacePart> m_spawnPlace;
	Ref<FblAutoTween> m_tweenShake;
	SfxData m_soundSfx;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_pool", m_targetSpawns.m_gameObjectPool), f("m_spawnPlace", m_spawnPlace);
		f("m_tweenShake", m_tweenShake), f("m_soundSfx", m_soundSfx);
	}
	void InitComponent() override {
		if (m_tweenShake) m_tweenShake->InitAutoTween(*Owner());
	}
	void OnStartGame() override { m_targetSpawns.Initialize(); }

	bool IsValidStickingObj(FblObject& thing) override {
		auto* mover = thing.GetFblComponent<FblMoveCollider>();
		return !m_isBusy && mover && (mover->HasType(ObjectType::Food) || thing.GetFblComponent<ICookable>());
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (m_isBusy || !mouth) return;
		m_isBusy = true;
		GameController()->GetDestructionController().StickAndDestroy(
			*data.collidedPart1, *mouth, [machine = Ref(this)] {
				if (machine) machine->Chew();
			});
	}

private:
	void Chew() {
		PlaySounds({m_soundSfx}, true);
		Owner()->Tweener().PlayOrGoOn(m_tweenShake ? m_tweenShake->GetAutoTweenID() : "", [this] {
			StopSound(m_soundSfx.m_sfxName, true);
			m_targetSpawns.ServeNext(m_spawnPlace);
			m_isBusy = false;
		});
	}
};

COMPONENT(FblPelletMachine)

} // namespace Kestrane::Fablion
