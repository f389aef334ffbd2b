#include "engine/classes.h"
#include "props/puzzles/button_light.h"
#include "props/travel/conveyor_belt.h"

namespace Kestrane::Fablion {

// On a button of a belt, behind its FblButtonLight: tells the belt, and shows it going or standing.
class FblConveyorSwitch : public FblComponentActive, public IUserInputTap {
	std::vector<BaseSenderEv> m_eventSender;
	std::vector<SfxData> m_sfxData;
	Ref<FblConveyerBelt> m_conveyer;
	Ref<FblButtonLight> m_button;

public:
	void Authored(Fields& f) override {
		f("m_eventSender", m_eventSender), f("m_sfxData", m_sfxData), f("m_conveyer", m_conveyer);
	}
	void InitComponent() override { m_button = Owner()->GetFblComponent<FblButtonLight>(); }

	void OnTap(Collider2D&) override {
		PlaySounds(m_sfxData);
		for (auto& ev : m_eventSender) BroadcastEvent(ev);
		if (!m_conveyer || !m_button || m_conveyer->m_buttonSource != m_button) return;
		FblTween& belt = m_conveyer->Owner()->Tweener();
		auto &going = m_conveyer->m_startOnTween, &standing = m_conveyer->m_startOffTween;
		for (auto& tween : m_button->IsOn() ? standing : going) belt.StopTween(tween);
		belt.PlayExistingTween(m_button->IsOn() ? going : standing);
	}
};

COMPONENT(FblConveyorSwitch)

} // namespace Kestrane::Fablion
