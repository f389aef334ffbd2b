#pragma once

#include "framework/timer.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// Is filled with milk by a kettle, and then fills one glass.
class FblMilkBottleMachine : public FblComponentActive,
							 public IUpdateableComponent,
							 public IUserInputTap,
							 public ISurfaceColliderTrigger,
							 public ISurfaceColliderRemoved {
public:
	void Authored(Fields& f) override;
	void OnStartGame() override;
	void Saved(Fields& f) override { f.Flag("m_canSpawn", m_canPour); }
	void OnLoaded() override;
	void UpdateComponent(float dt) override;
	void OnTap(Collider2D& pressed) override;
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override;
	void OnObjectRemoved(IGravityable* removed) override;

	void FillMilk(); // the kettle pours
	void StopFillMilk() { m_isFilling = false; }
	bool CanPour() const { return m_canPour; }

	bool IsBusy = false, IsPouring = false;

protected:
	void SetCanPour(bool canPour);

	Ref<FblDrinkable> m_attachedGlass; // stands in it

private:
	void OnMilkFull();
	void PlayIdle(bool isHeard);
	void StopIdle();
	void StartPouring();
	void OnDoneFillEmptyGlass();

	static constexpr const char *m_tweenIdle = "tw_idle", *m_tweenStopIdle = "tw_stop_idle";
	Color32 m_milkColor;
	Ref<FblTapArea> m_spawnButton;
	float m_fillingDuration = 5;
	SfxData m_tapSfx{"button", ""}, m_pourSfx{"pour", ""};
	std::string m_drinkID = "milk";
	std::optional<Timer> m_timer; // goes on with the next pour
	bool m_canPour = false, m_isFilling = false;
};

} // namespace Kestrane::Fablion
