#pragma once

#include "engine/draw.h"
#include "framework/observable.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A button that lights up when it's pressed, and goes out with the next press.
class FblButtonLight : public FblComponentActive, public IUserInputTap {
public:
	void Authored(Fields& f) override;
	void InitComponent() override { SetOn(false, false, false); }
	void OnTap(Collider2D&) override;

	void SetOn(bool isOn, bool withAnimation, bool playSfx);
	bool IsOn() const { return m_isOn; }

	Event<FblButtonLight&> OnTurned; // once it is seen to be on or off

private:
	Routine Fade();
	void TellTurned();
	void SetAlpha(float alpha);

	std::vector<Ref<SpriteRenderer>> m_sprites;
	std::string m_tapSfx = "button";
	RoutineHandle m_fade;
	bool m_isOn = false;
};

} // namespace Kestrane::Fablion
