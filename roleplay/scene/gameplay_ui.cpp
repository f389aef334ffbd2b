#include "roleplay/scene/gameplay_ui.h"
#include "engine/classes.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input_controller.h"

namespace Kestrane::Fablion {

FblGameplayUI::FblGameplayUI() = default;
FblGameplayUI::~FblGameplayUI() = default;

void FblGameplayUI::Authored(Fields& f) { f("m_charPanel", m_charPanel), f("m_popUpCommingSoon", m_popUpCommingSoon); }
void FblGameplayUI::Init(FblGameController& controller) { m_gameController = &controller; }

void FblGameplayUI::OnAddObjOutsideGameContent(std::vector<Ref<FblObject>>& objs) const {
	auto mine = Object().GetAllBelow<FblObject>();
	objs.insert(objs.begin(), mine.rbegin(), mine.rend());
}

void FblGameplayUI::OnButtonPressed(bool isPressed) {
	if (m_gameController) m_gameController->GetUserInputController().SetUIPointerDown(isPressed);
}

void FblGameplayUI::ShowCommingSoon() {
	if (m_popUpCommingSoon) m_popUpCommingSoon->Open();
}

COMPONENT(FblGameplayUI)

} // namespace Kestrane::Fablion
