#include "engine/classes.h"

namespace Kestrane {

#define LIST(X)                                                                                                        \
	X(AudioSystem)                                                                                                     \
	X(BgmManager)                                                                                                      \
	X(CSound)                                                                                                          \
	X(GamePersisters)                                                                                                  \
	X(KesEngine)                                                                                                       \
	X(LocaleSceneManager)                                                                                              \
	X(LocaleText)                                                                                                      \
	X(LocalizationManager)                                                                                             \
	X(SceneStarter)                                                                                                    \
	X(SfxManager)                                                                                                      \
	X(SpriteListing)
COMPONENTS(RegisterFramework, LIST)
#undef LIST

} // namespace Kestrane
