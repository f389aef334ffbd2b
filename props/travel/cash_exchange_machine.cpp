#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// Swallows coins. A pull of its lever turns enough of them into notes, as long as there are any.
class FblCashExchangeMachine : public FblComponentActive,
							   public IPlaceColliderTrigger,
							   public IObjStickIntoPlaceColChecker,
							   public IUserInputTap {
	std::string m_insertId = "coin";          // in the names of coins
	int m_itemCost = 4, m_itemGeneration = 1; // coins for a payout, notes in it
	std::string m_tweenReady = "tw_ready", m_tweenPullLever = "tw_activate";
	SpawnerPool m_itemInPool;
	Ref<FblSurfacePart> m_dropSurface;
	std::vector<Ref<SpriteRenderer>> m_coinLamps; // one is lit for each coin
	std::vector<SfxData> m_leverSfx, m_onInsertSfx, m_failedSfx;
	int m_currentInsert = 0; // coins that aren't spent yet

public:
	void Authored(Fields& f) override {
		f("m_insertId", m_insertId), f("m_itemCost", m_itemCost), f("m_itemGeneration", m_itemGeneration);
		f("m_tweenReady", m_tweenReady), f("m_tweenPullLever", m_tweenPullLever);
		f("m_pool", m_itemInPool.m_gameObjectPool), f("m_dropSurface", m_dropSurface), f("m_coinLamps", m_coinLamps);
		f("m_leverSfx", m_leverSfx), f("m_onInsertSfx", m_onInsertSfx), f("m_failedSfx", m_failedSfx);
	}
	void Saved(Fields& f) override { f("m_remainingItem", m_currentInsert); }
	void OnStartGame() override {
		m_itemInPool.Initialize();
		ShowCoins();
	}

	// What it can't change it leaves to the child.
	bool IsValidStickingObj(FblObject& object) override {
		return !IsCoin(object) || !IsReady() || m_itemInPool.HasMore();
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* slot = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!slot || !IsCoin(data.mover)) return;
		m_currentInsert++;
		PlaySounds(m_onInsertSfx, true);
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *slot);
		ShowCoins();
	}

	void OnTap(Collider2D&) override {
		FblTween& tweener = Owner()->Tweener();
		if (!IsReady() || tweener.IsTweenPlaying(m_tweenPullLever)) return;
		tweener.StopTween(m_tweenReady);
		PlaySounds(m_leverSfx, true);
		tweener.PlayOrGoOn(m_tweenPullLever, [this] { PayOut(); });
	}

private:
	bool IsCoin(const FblObject& object) const { return StringExt::Contains(object.Object().name, m_insertId); }
	bool IsReady() const { return m_currentInsert >= m_itemCost; }

	void ShowCoins() {
		for (size_t i = 0; i < m_coinLamps.size(); i++)
			if (m_coinLamps[i]) m_coinLamps[i]->color.a = int(i) < m_currentInsert ? 1 : 0;
		if (IsReady()) Owner()->Tweener().PlayTween(m_tweenReady);
	}

	void PayOut() {
		if (!m_itemInPool.HasMore()) PlaySounds(m_failedSfx, true); // and the coins still count
		else {
			m_currentInsert -= m_itemCost;
			for (int i = 0; i < m_itemGeneration; i++) m_itemInPool.ServeNext(m_dropSurface);
		}
		ShowCoins();
	}
};

COMPONENT(FblCashExchangeMachine)

} // namespace Kestrane::Fablion
