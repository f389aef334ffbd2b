#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Runs while somebody or something is on it; two buttons change how fast. A display for each level lights up.
class FblTreadmill : public FblComponentActive,
					 public IUpdateableComponent,
					 public IPlaceColliderTrigger,
					 public ISurfaceColliderTrigger,
					 public ISurfaceColliderRemoved,
					 public IUserInputTap {
	static constexpr const char *m_twTreadmillOnPrefix = "tw_on", *m_twTreadmillOff = "tw_off";
	Ref<SceneObject> m_treadmillSpriteGroup; // with the belt's tweens
	Ref<FblTapArea> m_upSpeed, m_downSpeed;
	std::vector<Ref<SpriteRenderer>> m_cals;
	SfxData m_tapSfx{"button", ""};
	CTweenChainer m_tweener;
	bool m_canTapSpeed = false; // it runs
	int m_calIndex = 0;

public:
	void Authored(Fields& f) override {
		f("m_treadmillSpriteGroup", m_treadmillSpriteGroup), f("m_upSpeed", m_upSpeed), f("m_downSpeed", m_downSpeed);
		f("m_cals", m_cals), f("m_tapSfx", m_tapSfx);
	}

	void InitComponent() override {
		if (m_treadmillSpriteGroup) m_tweener.Add(*m_treadmillSpriteGroup, true);
		ShowCal(-1);
	}
	void UpdateComponent(float dt) override { m_tweener.Update(dt); }
	void OnStartGame() override { Start(RunOn()); }

	void OnSubmitItem(const ColliderTriggerData&) override { StartTreadmill(); }
	void OnRemoveItem(const ColliderTriggerData&) override { StopWhenEmpty(); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable&) override {
		if (!m_canTapSpeed) StartTreadmill();
	}
	void OnObjectRemoved(IGravityable*) override { StopWhenEmpty(); }

	void OnTap(Collider2D& pressed) override {
		bool isUp = IsOf(pressed, m_upSpeed);
		if (!m_canTapSpeed || (!isUp && !IsOf(pressed, m_downSpeed))) return;
		PlaySounds({m_tapSfx});
		int level = std::clamp(m_calIndex + (isUp ? 1 : -1), 0, std::max(0, int(m_cals.size()) - 1));
		if (level == m_calIndex) return;
		m_tweener.Stop();
		PlayTreadMill(m_calIndex = level);
	}

	void PlayTreadMill(int index) {
		m_tweener.PlayExistingTween({m_twTreadmillOnPrefix + std::to_string(index)});
		ShowCal(index);
	}

	void StopTreadmill() {
		m_canTapSpeed = false;
		m_tweener.Stop();
		m_tweener.PlayExistingTween({m_twTreadmillOff});
		ShowCal(-1);
	}

private:
	// With whoever was left on it.
	Routine RunOn() {
		co_await NextStep(); // what they hold is in their hands by then
		if (Owner()->Parenting().Childs().empty()) co_return;
		auto* runner = Object().GetBelow<FblCharacter>();
		if (runner) runner->PlacementCheck(runner->Object().Parent()->name, Owner());
		StartTreadmill();
	}
	void StopWhenEmpty() {
		if (Owner()->Parenting().Childs().empty()) StopTreadmill();
	}

	void StartTreadmill() {
		m_canTapSpeed = true;
		PlayTreadMill(m_calIndex = 0);
	}

	void ShowCal(int index) {
		for (int i = 0; i < int(m_cals.size()); i++)
			if (m_cals[i]) m_cals[i]->color.a = i == index ? 1 : 0;
	}
};

COMPONENT(FblTreadmill)

} // namespace Kestrane::Fablion
