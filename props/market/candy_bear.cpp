#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// Swallows a coin and shows a sweet, until somebody takes it.
class FblCandyBear : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
	SpawnerPool m_candies;
	Ref<SceneObject> m_spawnPlace;
	Vector2 m_spawnOffset;
	std::vector<SfxData> m_revealSfx, m_failSfx;
	Ref<FblObject> m_currentCandy;
	bool m_coinSubmited = false; // and not answered yet

public:
	void Authored(Fields& f) override {
		f("m_pool", m_candies.m_gameObjectPool), f("m_spawnPlace", m_spawnPlace);
		f("m_spawnOffset", m_spawnOffset), f("m_revealSfx", m_revealSfx), f("m_failSfx", m_failSfx);
	}

	void OnStartGame() override {
		m_candies.Initialize();
		auto shown = HeldIn(m_spawnPlace, *Owner());
		Owner()->Tweener().ShowEnd(shown.empty() ? "tw_hide" : "tw_show");
		if (!shown.empty()) SetCurrentCandy(*shown.back());
	}

	bool IsValidStickingObj(FblObject& coin) override {
		bool isFree = !m_coinSubmited && !m_currentCandy && !Owner()->Tweener().IsPlaying();
		return isFree && coin.GetFblComponent<FblDestroyable>();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!mouth) return;
		m_coinSubmited = true;
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *mouth, [bear = Ref(this)] {
			if (bear) bear->Start(bear->AfterDestroyCheck());
		});
	}

private:
	Routine AfterDestroyCheck() {
		FblObject* candy = m_spawnPlace ? m_candies.TakeAny() : nullptr;
		PlaySounds(candy ? m_revealSfx : m_failSfx, true);
		if (candy) {
			GameController()->GetLayerController().ChangeParent(*candy, *m_spawnPlace, 0);
			candy->RootTransform().SetLocalPos(m_spawnOffset);
			SetCurrentCandy(*candy);
		}
		co_await Owner()->Tweener().Played("tw_show");
		if (!m_currentCandy) {
			co_await Seconds(0.8f);
			Owner()->Tweener().PlayTween("tw_hide");
		}
		m_coinSubmited = false;
	}

	void SetCurrentCandy(FblObject& candy) {
		m_currentCandy = &candy;
		Start(CurrentCandyChecker());
	}
	Routine CurrentCandyChecker() {
		co_await Until([this] {
			bool isThere = m_currentCandy && m_currentCandy->Object().IsBelow(*m_spawnPlace);
			return !isThere && !m_coinSubmited; // quick hands take it before all of it is seen
		});
		m_currentCandy = nullptr;
		Owner()->Tweener().PlayTween("tw_hide");
	}
};

COMPONENT(FblCandyBear)

} // namespace Kestrane::Fablion
