#include "engine/classes.h"

namespace Kestrane {

#define LIST(X)                                                                                                        \
	X(CScreen)                                                                                                         \
	X(CScreenManager)                                                                                                  \
	X(TweenChainer)                                                                                                    \
	X(TweenColor)                                                                                                      \
	X(TweenFade)                                                                                                       \
	X(TweenMove)                                                                                                       \
	X(TweenNumber)                                                                                                     \
	X(TweenRotation)                                                                                                   \
	X(TweenScale)                                                                                                      \
	X(TweenSpriteAnim)
COMPONENTS(RegisterTween, LIST)
#undef LIST

} // namespace Kestrane
