#include "engine/classes.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "engine/routines.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderWaffleMachine = "WaffleMachineArea";

// Fills a waffle iron that it's held over.
class FblWafflePitcher : public FblComponentActive, public IUpdateableComponent {
	Ref<SceneObject> m_pourSign;
	std::string m_path; // the waffle that its batter makes, below "Prefabs/Objects/"

public:
	void Authored(Fields& f) override { f("m_pourSign", m_pourSign), f("m_path", m_path); }
	void InitComponent() override { SetPour(false); }
	void UpdateComponent(float) override {
		if (m_pourSign) m_pourSign->SetAngle(0); // upright, however the pitcher is tilted
	}
	void SetPour(bool on) {
		if (!m_pourSign) return;
		if (on) PlaySounds({SfxData("pour", true, 0, "")});
		m_pourSign->SetActive(on);
	}
	FblObject* RecievePool(FblPlaceColliderPart& place) {
		return GameController()->m_runtimeObjectCreator->CloneFblObject(m_path, &place, {}, false, false);
	}
};

// A pitcher pours batter into it, and a tap bakes it. The waffle lies hidden in the iron as soon as there is batter,
// and so is there tomorrow.
class FblWaffleMachine : public FblComponentActive,
						 public IPlaceColliderTrigger,
						 public IObjFallIntoSurfaceChecker,
						 public IUpdateableComponent,
						 public IUserInputTap {
	static constexpr float m_pourTime = 0.8f;
	Ref<SpriteRenderer> m_waffleLiquid;
	Ref<SceneObject> m_pool;
	Ref<FblSurfacePart> m_spawnPlace;
	std::vector<Ref<SceneObject>> m_lidParts; // from open to shut
	Ref<ParticleSystem> m_smoke;
	Ref<FblWafflePitcher> m_currentPitcher;
	bool m_isBusy = false, m_isLiquidFilled = false;
	float m_pourCtr = 0;

public:
	void Authored(Fields& f) override {
		f("m_waffleLiquid", m_waffleLiquid), f("m_pool", m_pool), f("m_spawnPlace", m_spawnPlace);
		f("m_lidParts", m_lidParts), f("m_smoke", m_smoke);
	}
	void OnStartGame() override {
		ShowLid(0);
		ToggleLiquid(NextInPool(), false);
	}

	void OnItemDragged(const ColliderTriggerData& data) override {
		auto* pitcher = PitcherOver(data);
		if (!pitcher || !m_spawnPlace) return;
		bool isFull = m_spawnPlace->IsFblObjectChildFull();
		auto word = [](bool is) { return is ? "True" : "False"; };
		LogInfo(std::string(word(m_isLiquidFilled)) + " && " + word(isFull) + " && " + word(m_isBusy));
		if (m_isLiquidFilled || isFull || m_isBusy) return;
		pitcher->SetPour(true);
		m_currentPitcher = pitcher;
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		auto* pitcher = PitcherOver(data);
		if (!pitcher) return;
		pitcher->SetPour(false);
		if (m_currentPitcher != pitcher) return;
		m_currentPitcher = nullptr;
		if (!data.mover.IsInAction) Start(Fill(pitcher)); // it was let go there
	}
	// Who takes the pitcher away too early finds some of the batter still there, for a while.
	void UpdateComponent(float dt) override {
		m_pourCtr = std::clamp(m_pourCtr + (m_currentPitcher ? dt : -dt / 2), 0.0f, m_pourTime);
		if (!m_currentPitcher || m_pourCtr < m_pourTime) return;
		m_currentPitcher->SetPour(false);
		Start(Fill(std::exchange(m_currentPitcher, nullptr)));
	}

	// The jug would stand in the waffles' way.
	bool IsValidFallingObj(FblObject& thing) override { return !thing.GetFblComponent<FblWafflePitcher>(); }

	void OnTap(Collider2D&) override {
		if (!m_isBusy) Start(Bake());
	}

private:
	static FblWafflePitcher* PitcherOver(const ColliderTriggerData& data) {
		bool isOver = data.place == ColliderWaffleMachine && data.IsMover(ObjectType::WafflePitcher);
		return isOver ? data.mover.GetFblComponent<FblWafflePitcher>() : nullptr;
	}

	Routine Fill(Ref<FblWafflePitcher> pitcher) {
		co_await NextStep();
		auto* place = m_pool ? m_pool->Get<FblPlaceColliderPart>() : nullptr;
		if (pitcher && place && pitcher->RecievePool(*place)) ToggleLiquid(true, true);
	}
	void ToggleLiquid(bool isFilled, bool isSeenAndHeard) {
		m_isLiquidFilled = isFilled;
		if (m_waffleLiquid) m_waffleLiquid->color.a = isFilled ? 1 : 0;
		if (!isFilled || !isSeenAndHeard) return;
		Owner()->Tweener().PlayTween("tw_liquid");
		PlaySound(Constants::DefaultStickedSound);
	}

	Routine Bake() {
		m_isBusy = true;
		size_t frame = 0;
		co_await Seconds(0.1f);
		while (frame + 1 < m_lidParts.size()) {
			ShowLid(++frame);
			co_await Seconds(0.1f);
		}
		PlaySmoke(true);
		PlaySound(Constants::DefaultMetalDoorCloseSound);
		PutOutWaffle();
		co_await Seconds(1.5f);
		PlaySound("oven_done");
		while (frame > 0) {
			ShowLid(--frame);
			co_await Seconds(0.1f);
		}
		PlaySmoke(false);
		m_isBusy = false;
	}
	void PlaySmoke(bool on) {
		if (m_smoke) on ? m_smoke->Play() : m_smoke->Stop();
	}
	void ShowLid(size_t frame) {
		for (size_t i = 0; i < m_lidParts.size(); i++)
			if (m_lidParts[i]) m_lidParts[i]->SetActive(i == frame);
	}

	FblObject* NextInPool() const {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (held && m_pool && held->Object().IsBelow(*m_pool)) return held;
		return nullptr;
	}
	void PutOutWaffle() {
		FblObject* waffle = NextInPool();
		if (!waffle || !m_spawnPlace) return;
		GameController()->GetGravityController().ForceAddToSurface(*waffle, *m_spawnPlace);
		waffle->Object().SetActive(true);
		ToggleLiquid(false, false);
	}
};

COMPONENT(FblWafflePitcher)
COMPONENT(FblWaffleMachine)

} // namespace Kestrane::Fablion
