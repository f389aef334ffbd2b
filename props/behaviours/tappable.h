#pragma once

#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// Sends one event per tap, in turn.
class FblTappable : public FblComponentActive, public IUserInputTap, public IUpdateableComponent {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnTap(Collider2D&) override;
	bool BlockBGMovement() override { return m_blockBGMovement; }
	void UpdateComponent(float dt) override;
	void Saved(Fields& f) override { f("m_tapIndex", m_idx); }
	void OnLoaded() override;

	float Pause() const { return m_hasNextTapDelay ? m_delayTapTime : 0; } // after each accepted tap

private:
	bool m_blockBGMovement = false;
	std::vector<TapSenderEv> m_tapData;
	int m_startIdx = 0; // -1: the first tap sends the first event
	bool m_hasNextTapDelay = false;
	float m_delayTapTime = 0;
	int m_idx = 0;
	std::optional<Timer> m_tapDelayTimer;
};

} // namespace Kestrane::Fablion
