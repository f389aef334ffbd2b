#include "engine/classes.h"
#include "engine/random.h"
#include "props/behaviours/spawner_pool.h"
#include "props/home/gift_box.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A tap shakes it until a sweet drops onto its tray.
class FblVendingCandy : public FblComponentActive, public IUserInputTap {
	SpawnerPool m_prizes;
	Ref<FblSurfacePart> m_prizeSurface;
	bool m_shaking = false;

public:
	void Authored(Fields& f) override {
		f("m_candyPlace", m_prizes.m_gameObjectPool), f("m_prizeSurface", m_prizeSurface);
	}
	void OnStartGame() override { m_prizes.Initialize(); }
	void OnTap(Collider2D&) override {
		if (IsActive() && !m_shaking && m_prizes.HasMore()) Start(DropPrize());
	}

private:
	Routine DropPrize() {
		m_shaking = true;
		PlaySound("button"), PlaySound("heavy_machine", true);
		co_await Owner()->Tweener().Played("tw_shake");
		m_shaking = false;
		StopSound("heavy_machine", true);
		FblObject* prize = m_prizeSurface ? m_prizes.TakeAny() : nullptr;
		if (prize) Serve(*prize, *m_prizeSurface);
	}
};

// A turn of its switch, and a capsule rolls out. The next one comes when that is taken.
class FblVendingCandyWithTween : public FblComponentActive, public IUserInputTap {
	SpawnerPool m_prizes;
	Ref<SceneObject> m_prizePlace;
	std::vector<Ref<FblTapArea>> m_switch;
	std::string m_tweenActive = "tw_gachaPlay", m_tweenDrop = "tw_prizeDrop";
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_candyPlace", m_prizes.m_gameObjectPool), f("m_prizePlace", m_prizePlace), f("m_switch", m_switch);
		f("m_tweenActive", m_tweenActive), f("m_tweenDrop", m_tweenDrop);
	}

	void OnStartGame() override {
		m_prizes.Initialize();
		auto shown = HeldIn(m_prizePlace, *Owner());
		if (shown.empty()) return Owner()->Tweener().ShowEnd("tw_reset"); // it may have been left open
		m_isBusy = true;
		Owner()->Tweener().ShowEnd(m_tweenActive), Owner()->Tweener().ShowEnd(m_tweenDrop);
		Start(PrizeLeavingCheck(shown.back()));
	}

	void OnTap(Collider2D& pressed) override {
		if (IsActive() && !m_isBusy && IsOfAny(pressed, m_switch)) Start(DropPrize());
	}

private:
	Routine DropPrize() {
		m_isBusy = true;
		PlaySound("button");
		co_await Owner()->Tweener().Played(m_tweenActive);
		FblObject* prize = m_prizePlace ? m_prizes.TakeAny() : nullptr;
		if (!prize) {
			PlaySound("wrong");
			co_return Reset();
		}
		GameController()->GetLayerController().ChangeParent(*prize, *m_prizePlace, 0);
		prize->RootTransform().SetLocalPos({});
		m_prizePlace->SetLocalAngle(RandomFloat(0, 360));
		Owner()->Tweener().PlayTween(m_tweenDrop);
		Start(PrizeLeavingCheck(prize));
	}

	Routine PrizeLeavingCheck(Ref<FblObject> prize) {
		SetOpenable(prize, false);
		co_await Until([&] { return !prize || !prize->Object().IsBelow(*m_prizePlace); });
		SetOpenable(prize, true);
		Owner()->Tweener().StopTween(m_tweenDrop);
		Reset();
	}
	void Reset() {
		Owner()->Tweener().PlayOrGoOn("tw_reset", [this] { m_isBusy = false; });
	}

	// What opens at a tap stays shut while it lies in the machine.
	static void SetOpenable(FblObject* prize, bool isOpenable) {
		if (!prize) return;
		if (auto* box = prize->GetFblComponent<FblGiftBox>()) box->SetIsActive(isOpenable);
		if (auto* tap = prize->GetFblComponent<FblUserInputTapWithDisabler>()) tap->SetIsActive(isOpenable);
	}
};

COMPONENT(FblVendingCandy)
COMPONENT(FblVendingCandyWithTween)

} // namespace Kestrane::Fablion
