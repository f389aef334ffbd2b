#pragma once

#include "engine/interface.h"
#include "roleplay/model/component.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

class FblUIButtonGroup;

// A button that sends an event to its scene. It squeezes by itself; a Button beside it may bring pictures for its
// states: "Button": { "squeezes": false, "pressed": "Sprites/Interface/ui-tick-pressed" }
class FblUIButton : public FblComponentActive, public PointerHandler {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	bool Takes(PointerEvent event) const override;
	void OnPointer(PointerData& data) override;
	void SwitchedOff() override { Release(); }

	void AddGroup(FblUIButtonGroup& group) { m_buttonGroup = &group; }
	bool ShowsSelection() const; // others of a group can't be selected: they only send their event
	void Selected(bool flag);
	void SetEvent(const std::string& eventId) { m_onSelectedEventTrigger.m_eventId = eventId; }
	void BroadcastButtonEvent() { BroadcastEvent(m_onSelectedEventTrigger); }

private:
	void Hold();
	void Release();
	void Click();
	void Squeeze(Vector2 to);

	Ref<SceneObject> m_targetObject;    // what is squeezed; the button itself when it's missing
	Ref<SceneObject> m_activeIndicator; // seen while the button is selected
	bool m_useTapAnimation = true;
	Vector2 m_decreaseScaleBy{0.1f, 0.1f};
	BaseSenderEv m_onSelectedEventTrigger;
	SfxData m_onSelectedSound{Constants::DefaultGameNavigatioTapSound, ""};

	Ref<FblUIButtonGroup> m_buttonGroup;
	RoutineHandle m_squeezing;
	Vector2 m_defaultScale;
	bool m_isHeld = false;
};

// Buttons of which one is selected, such as tabs. They lie on it or below it.
class FblUIButtonGroup : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;

	void SetSelected(FblUIButton& button);
	void BroadcastButtonEvent(); // of the selected one, once more

private:
	Ref<FblUIButton> m_activeButton;
	std::vector<BaseReceiverEv> m_onActiveEvent;
};

} // namespace Kestrane::Fablion
