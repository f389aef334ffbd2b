#pragma once

#include "props/kitchen/cookware.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A knob, and the burner that it lights.
struct SwitchButton {
	Ref<FblTapArea> m_switchButton;
	Ref<FblUnmoveColliderPart> m_targetPlaceCollider; // "Stove...": pots and pans stand there
	Ref<SceneObject> m_flames;
	bool m_isOn = false;
	void List(Fields& f);
};

// Lights its burners, and those heat what stands on them.
class FblStove : public FblComponentActive, public IUserInputTap, public IObjFallIntoSurfaceChecker {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override { InitComponent(); } // a first visit has set the knobs upright
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void OnTap(Collider2D& pressed) override;
	bool IsValidFallingObj(FblObject& thing) override { return !CarriesLife(thing); }

	bool IsHotAt(float x) const; // a burner is lit there: it also heats what stands before the pot that has it

private:
	static void ShowAtOnce(SwitchButton& knob);
	static bool IsAt(float x, const SwitchButton& knob);

	std::vector<SwitchButton> m_switchButtons;
	SfxData m_tapSound{"button", ""};
	std::vector<int> m_switchButtonsState; // as saved
};

} // namespace Kestrane::Fablion
