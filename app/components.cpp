#include "engine/classes.h"
#include "engine/play_script.h"

namespace SceneTransition {

#define LIST(X) X(SceneTransitionManager) X(SceneTransitionView)
COMPONENTS(RegisterTransitions, LIST)
#undef LIST

} // namespace SceneTransition

namespace Kestrane::Fablion {

#define LIST(X) X(FblGameNavigation)
COMPONENTS(RegisterNavigation, LIST)
#undef LIST

} // namespace Kestrane::Fablion

namespace Tollmarrow::Fablion {

#define LIST(X) X(BackHome) X(CoversScreen) X(TlmrwFblMenu) X(TlmrwFblSystem)
COMPONENTS(RegisterScreens, LIST)
#undef LIST

void Leave(PlayScript& script, const std::string& place);

void RegisterApp() {
	SceneTransition::RegisterTransitions();
	Kestrane::Fablion::RegisterNavigation();
	RegisterScreens();
	PlayScript::commands["leave"] = Leave;
}

} // namespace Tollmarrow::Fablion
