#pragma once

#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class FblSimpleTask;

// A board or booth that starts errands and hears when each of them has ended.
class ISimpleTaskController : public virtual IComponent {
public:
	virtual void OnTaskDoneCheck(FblSimpleTask& task) = 0;
};

// An errand that something else starts: a truck that fuels the plane, a crane that builds.
class FblSimpleTask : public FblComponentActive {
public:
	virtual void OnStartTask() {}
	virtual void OnResetTask() { IsDone = false; }
	virtual void OnDoneTask() { IsDone = true; }

	Ref<ISimpleTaskController> TaskController; // set by the controller when it's initialised
	bool IsBusy = false, IsDone = false;

protected:
	// The engine shakes it all the way.
	void Drive(const std::string& way, const SfxData& engine, std::function<void()> whenThere) {
		Owner()->Tweener().PlayTween("tw_idle");
		PlaySounds({engine}, true);
		Owner()->Tweener().PlayOrGoOn(way, [this, engine, whenThere] {
			Owner()->Tweener().StopTween("tw_idle");
			StopSound(engine.m_sfxName, true);
			Owner()->Tweener().PlayTween("tw_normalize");
			whenThere();
		});
	}
};

} // namespace Kestrane::Fablion
