#include "roleplay/model/object_tweener.h"

namespace Kestrane::Fablion {

void FblTween::PlayTween(const std::string& tweenName, OnCompleteCallback onComplete) {
	PlayExistingTween({tweenName}, std::move(onComplete));
}

Wait FblTween::Played(const std::string& tweenName) {
	PlayTween(tweenName);
	return Until([this, tweenName] { return !IsTweenPlaying(tweenName); });
}

void FblTween::ShowEnd(const std::string& tweenName) {
	for (TweenRef& tween : GetExistingTweens(tweenName)) tween->Play(), tween->FastForward();
}

void FblTween::StopTweens(std::initializer_list<const char*> ids) {
	for (const char* id : ids) StopTween(id);
}

void FblTween::StopRotateTweens() {
	StopTweens({"tw_end_drag_rotation", "tw_drag_rotation", "tw_drink_rotation", "tw_end_drink_rotation",
		"tw_gravity_rotation"});
}
void FblTween::StopScaleTweens() {
	StopTweens({"tw_drag_scale_up", "tw_drag_scale_down", "tw_gravity_scale_down", "tw_grow_plant_scale_up",
		"tw_randomRotation"});
}
void FblTween::StopMoveTweens() {
	StopTweens({"tw_water_surface_floating", "tw_outer_space_floating", "tw_small_jump"});
}

} // namespace Kestrane::Fablion
