#pragma once

#include "engine/routine.h"
#include <vector>

// All running routines of a world. They resume once a step, outside every walk over the scene's objects.
class Routines {
public:
	~Routines();
	RoutineHandle Start(Routine routine); // components call their own Start
	void Step(float dt);

private:
	std::vector<std::shared_ptr<RoutineState>> m_running;
};
