#include "app/game_navigation.h"
#include "engine/classes.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/gameplay_ui.h"

namespace Kestrane::Fablion {

void FblGameNavigation::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_sceneID", m_sceneID), f("m_tapSfx", m_tapSfx);
}

void FblGameNavigation::InitComponent() {
	m_tapAreas.clear();
	for (FblTapArea* area : Object().GetAllBelow<FblTapArea>(Search::ActiveOnly)) m_tapAreas.push_back(area);
	m_sceneIsExist = Constants::IsSceneExist(m_sceneID);
}

void FblGameNavigation::OnTap(Collider2D&) {
	if (!IsActive() || !GameController()) return;
	PlaySound(m_tapSfx);
	if (m_sceneIsExist) GameController()->ToGame(m_sceneID);
	else if (GameController()->m_gameplayUI) GameController()->m_gameplayUI->ShowCommingSoon();
}

void FblGameNavigation::SetActive(bool flag) {
	SetIsActive(flag);
	for (FblTapArea* area : m_tapAreas)
		if (area) area->SetIsActive(flag);
}

COMPONENT(FblGameNavigation)

} // namespace Kestrane::Fablion
