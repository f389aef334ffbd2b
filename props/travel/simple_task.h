#pragma once

#include "props/travel/trip.h"

namespace Kestrane::Fablion {

class FblSimpleTask;

// A board or booth that starts errands and hears when each of them has ended.
class ISimpleTaskController : public virtual IComponent {
public:
	virtual void OnTaskDoneCheck(FblSimpleTask& task) = 0;
};

// An errand that something else starts: a truck that fuels the plane, a crane that builds.
class FblSimpleTask : public MakesTrips {
public:
	virtual void OnStartTask() {}
	virtual void OnResetTask() { IsDone = false; }
	virtual void OnDoneTask() { IsDone = true; }
	void SetTaskController(ISimpleTaskController& controller) { TaskController = &controller; }

	bool IsBusy = false, IsDone = false;

protected:
	bool IsAway() const override { return IsBusy; } // also while it stands at the plane
	Ref<ISimpleTaskController> TaskController; // none: nobody wants to hear
	RoutineHandle DriveTo(const std::string& way, const SfxData& engine) {
		return Start(Trip(engine, {way}, {"tw_normalize"}));
	}
};

} // namespace Kestrane::Fablion
