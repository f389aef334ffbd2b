/*
 * Lists the screen and tween components for the engine under the name RegisterTween.
 */
#include "engine/classes.h"

namespace Kestrane {

COMPONENTS(RegisterTween, CScreen, CScreenManager, TweenChainer, TweenColor, TweenFade, TweenMove, TweenNumber,
	TweenRotation, TweenScale, TweenSpriteAnim)

} // namespace Kestrane
