#pragma once

#include "engine/routine.h"
#include "tween/tween_chainer.h"

namespace Kestrane::Fablion {

// A scene object's tweener: all authored tweens of the object and its parts, and those that code adds.
class FblTween : public CTweenChainer {
public:
	void AddTween(TweenRef tween) { Add(std::move(tween)); }
	void PlayTween(const std::string& tweenName, OnCompleteCallback onComplete = {});

	Wait Played(const std::string& tweenName);  // PlayOrGoOn for routines
	void ShowEnd(const std::string& tweenName); // at once, without touching what else plays: for a saved state

	// The system's own movements, stopped before another one drives the same property.
	void StopRotateTweens();
	void StopScaleTweens();
	void StopMoveTweens();

private:
	void StopTweens(std::initializer_list<const char*> ids);
};

} // namespace Kestrane::Fablion
