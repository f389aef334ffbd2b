#pragma once

#include "roleplay/model/object.h"
#include "roleplay/scene/popup.h"

namespace Kestrane::Fablion {

class CharacterPanelUI;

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
	Ref<FblPopup> m_popUpCommingSoon;

private:
	Ref<FblGameController> m_gameController;
};

} // namespace Kestrane::Fablion
