#pragma once

#include "engine/particles.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/see_through.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// A safe, chest or box: taps open and shut its lid by the tweens "tw_open" and "tw_close", and shut it may hide what is
// in it. The short form is "Lid", in door_short_form.cpp.
class FblSafeBox : public FblComponentActive,
				   public IUserInputTap,
				   public IUnmoveColliderDisabler,
				   public IObjFallIntoSurfaceChecker,
				   public ISeeThroughObject {
public:
	void Authored(Fields& f) override;
	void AfterInitComponent() override { ShowAtOnce(); } // what is made while playing gets no OnStartGame
	void OnStartGame() override { ShowAtOnce(); }
	void Saved(Fields& f) override { f.Flag("m_isOpen", m_isOpen); }
	void OnLoaded() override { ShowAtOnce(); }
	void OnTap(Collider2D& pressed) override;
	bool IsValidFallingObj(FblObject& fallingObj) override;
	bool CanSeeThrough() const override { return true; }
	Color GetSeeThroughColor() const override { return SeeThroughColor; }

	void SetOpen(bool isOpen);
	void SetBusy(bool isBusy) { m_isBusy = isBusy; } // deaf to taps, as while the lid moves
	void ShowLid();                                  // and what is behind it, or not

	bool m_isOpen = false;
	Ref<FblTapArea> m_tapOpen, m_tapClose;
	Ref<FblUnmoveCollider> m_coverArea; // the places inside
	Ref<ParticleSystem> m_particleOnOpen;
	std::string m_openSfx, m_closeSfx;
	bool m_hideCoverAreaWhenClose = false;

private:
	void ToggleLid(bool isOpen);
	void ShowAtOnce();
	void SetReach();

	bool m_isBusy = false;
};

} // namespace Kestrane::Fablion
