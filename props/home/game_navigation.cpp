#include "props/home/game_navigation.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/gameplay_ui.h"
#include "roleplay/scene/locations.h"

namespace Kestrane::Fablion {

void FblGameNavigation::Authored(Fields& f) { f("m_sceneID", m_sceneID), f("m_tapSfx", m_tapSfx); }

void FblGameNavigation::InitComponent() {
	m_tapAreas.clear();
	for (FblTapArea* area : Object().GetAllBelow<FblTapArea>(Search::ActiveOnly)) m_tapAreas.push_back(area);
}

void FblGameNavigation::OnTap(Collider2D&) {
	if (!IsActive() || !GameController()) return;
	PlaySound(m_tapSfx);
	GoToScene(*GameController(), m_sceneID);
}

void FblGameNavigation::SetActive(bool flag) {
	SetIsActive(flag);
	for (FblTapArea* area : m_tapAreas)
		if (area) area->SetIsActive(flag);
}

void GoToScene(FblGameController& gameController, const std::string& sceneID) {
	if (Constants::IsSceneExist(sceneID)) gameController.ToGame(sceneID);
	else if (gameController.m_gameplayUI) gameController.m_gameplayUI->ShowCommingSoon();
}

COMPONENT(FblGameNavigation)

} // namespace Kestrane::Fablion
