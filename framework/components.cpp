/*
 * Gathers the component classes of the framework in one list, under RegisterFramework.
 */
#include "engine/classes.h"

namespace Kestrane {

COMPONENTS(RegisterFramework, AudioSystem, BgmManager, CSound, GamePersisters, KesEngine, LocaleSceneManager,
	LocaleText, LocalizationManager, SceneStarter, SfxManager, SpriteListing)

} // namespace Kestrane
