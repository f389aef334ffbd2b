#include "engine/classes.h"
#include "engine/play_script.h"

namespace SceneTransition {

COMPONENTS(RegisterTransitions, SceneTransitionManager, SceneTransitionView)

} // namespace SceneTransition

namespace Kestrane::Fablion {

COMPONENTS(RegisterNavigation, FblGameNavigation)

} // namespace Kestrane::Fablion

namespace Tollmarrow::Fablion {

COMPONENTS(RegisterScreens, BackHome, CoversScreen, TlmrwFblMenu, TlmrwFblSystem)

void Leave(PlayScript& script, const std::string& place);

void RegisterApp() {
	SceneTransition::RegisterTransitions();
	Kestrane::Fablion::RegisterNavigation();
	RegisterScreens();
	PlayScript::commands["leave"] = Leave;
}

} // namespace Tollmarrow::Fablion
