#include "engine/classes.h"

namespace Kestrane::Fablion {

// clang-format off
#define LIST(X) \
	X(FblActivator) X(FblAnimalSurface) X(FblAnimationBase) X(FblAudioVisual) X(FblAutoSortingGroup) \
	X(FblAutoTweenFloat) X(FblAutoTweenPhoneRing) X(FblAutoTweenScaleRotate) X(FblAutoTweenShake) \
	X(FblAutoTweenSquishy) X(FblBackgroudStageChanger) X(FblColorChangerEvent) X(FblContactShade) \
	X(FblCounter) X(FblCounterTween) X(FblDisplay) X(FblDragDropSpawner) X(FblDragDropSpawnerUnit) \
	X(FblDragDropTapSpawner) X(FblDragEmitParticle) X(FblEventStarterSender) X(FblOnStickPlayParticles) \
	X(FblOnStickTween) X(FblPartCombine) X(FblPartCombinePart) X(FblPartCombinedShowInnerSprite) \
	X(FblPuzzleDoor) X(FblRandomNumber) X(FblStopAllSfx) X(FblSurfaceTriggerSender) X(FblTapAnimator) \
	X(FblTapBlocker) X(FblTapEmitParticle) X(FblTapPlayTweenAndParticle) X(FblTapPuff) X(FblTapSpawnDisplay) \
	X(FblTapToPlaySfx) X(FblTapToPlaySfxData) X(FblTapToSpawnPool) X(FblTapToSpriteChange) \
	X(FblTapToggleParticle) X(FblTapToggleTween) X(FblTapWaterCannon) X(FblTappable) X(FblTappableGroup) \
	X(PrefabPath) X(TapRandomTweenRotation)
// clang-format on
COMPONENTS(RegisterBehaviours, LIST)
#undef LIST

} // namespace Kestrane::Fablion
