#pragma once

#include "engine/interface.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class CharacterPanelUI;

// Says that a place can't be visited yet. It only appears and goes again when it is pressed.
class FblPopupInGame : public Component, public PointerHandler {
public:
	void Open() { Object().SetActive(true); }
	void Close() { Object().SetActive(false); }
	bool Takes(PointerEvent event) const override { return event == PointerEvent::Click; }
	void OnPointer(PointerData&) override { Close(); }
};

// The root of a location's interface.
class FblGameplayUI : public Component {
public:
	FblGameplayUI();
	~FblGameplayUI() override;
	void Authored(Fields& f) override;
	void Init(FblGameController& controller);
	void OnAddObjOutsideGameContent(
		std::vector<Ref<FblObject>>& objs) const; // the interface's objects lead, last first
	void OnButtonPressed(bool isPressed);         // a finger that holds a button touches nothing below it
	void ShowCommingSoon();

	Ref<CharacterPanelUI> m_charPanel;
	Ref<FblPopupInGame> m_popUpCommingSoon;

private:
	Ref<FblGameController> m_gameController;
};

} // namespace Kestrane::Fablion
