#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENTS(RegisterBehaviours, FblActivator, FblAnimalSurface, FblAnimationBase, FblAudioVisual, FblAutoSortingGroup,
	FblAutoTweenFloat, FblAutoTweenPhoneRing, FblAutoTweenScaleRotate, FblAutoTweenShake, FblAutoTweenSquishy,
	FblBackgroudStageChanger, FblColorChangerEvent, FblContactShade, FblCounter, FblCounterTween, FblDisplay,
	FblDragDropSpawner, FblDragDropSpawnerUnit, FblDragDropTapSpawner, FblDragEmitParticle, FblEventStarterSender,
	FblOnStickPlayParticles, FblOnStickTween, FblPartCombine, FblPartCombinePart, FblPartCombinedShowInnerSprite,
	FblPuzzleDoor, FblRandomNumber, FblStopAllSfx, FblSurfaceTriggerSender, FblTapAnimator, FblTapBlocker,
	FblTapEmitParticle, FblTapPlayTweenAndParticle, FblTapPuff, FblTapSpawnDisplay, FblTapToPlaySfx,
	FblTapToPlaySfxData, FblTapToSpawnPool, FblTapToSpriteChange, FblTapToggleParticle, FblTapToggleTween,
	FblTapWaterCannon, FblTappable, FblTappableGroup, PrefabPath, TapRandomTweenRotation)

} // namespace Kestrane::Fablion
