#include "roleplay/model/object_tweener.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

void FblTween::PlayTween(const std::string& tweenName, OnCompleteCallback onComplete) {
	PlayExistingTween({tweenName}, std::move(onComplete));
}

Wait FblTween::Played(const std::string& tweenName) {
	PlayOrGoOn(tweenName, {});
	return Until([this, tweenName] { return !WillEnd(tweenName); });
}

void FblTween::ShowEnd(const std::string& tweenName) {
	for (TweenRef& tween : GetExistingTweens(tweenName)) tween->Play(), tween->FastForward();
}

void FblTween::StopTweens(std::initializer_list<const char*> ids) {
	for (const char* id : ids) StopTween(id);
}

void FblTween::StopRotateTweens() {
	StopTweens({Constants::TwEndDragRotationName, Constants::TwDragRotationName, Constants::TwDrinkRotationName,
		Constants::TwEndDrinkRotationName, Constants::TwGravityRotationName});
}
void FblTween::StopScaleTweens() {
	StopTweens({Constants::TwDragScaleUpName, Constants::TwDragScaleDownName, Constants::TwGravityScaleDownName,
		Constants::TwGrowPlantGrowScale, "tw_randomRotation"});
}
void FblTween::StopMoveTweens() {
	StopTweens({Constants::TwWaterSurfaceFloating, Constants::TwOuterSpaceFloating, Constants::TwSmallJump});
}

} // namespace Kestrane::Fablion
