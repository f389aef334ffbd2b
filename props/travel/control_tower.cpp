#include "engine/classes.h"
#include "props/travel/airplane.h"
#include "props/travel/simple_task.h"

namespace Kestrane::Fablion {

// One line of the tower's board.
struct TowerTask {
	Ref<FblTapArea> m_tapButton;
	Ref<FblSimpleTask> m_simpleTask;
	Ref<SceneObject> m_indicator; // its light
	void List(Fields& f) {
		f("m_tapButton", m_tapButton), f("m_simpleTask", m_simpleTask), f("m_indicator", m_indicator);
	}
};

// Sends the trucks that the airliner needs, each once a visit. When all have been there, the plane may fly, again and
// again.
class FblTowerControl : public FblComponentActive, public IUserInputTap, public ISimpleTaskController {
	Ref<FblAirplane> m_airplane;
	std::vector<TowerTask> m_tasks;
	Ref<FblTapArea> m_takeOffButton;
	Ref<SceneObject> m_unready, m_ready; // signs
	SfxData m_buttonSfx{"button", ""};
	RoutineHandle m_flight;

public:
	bool AllTaskDone = false;

	void Authored(Fields& f) override {
		f("m_airplane", m_airplane), f("m_tasks", m_tasks), f("m_takeOffButton", m_takeOffButton);
		f("m_unready", m_unready), f("m_ready", m_ready), f("m_buttonSfx", m_buttonSfx);
	}
	void InitComponent() override {
		for (auto& row : m_tasks)
			if (row.m_simpleTask) row.m_simpleTask->SetTaskController(*this);
	}

	void OnTap(Collider2D& pressed) override {
		auto row = std::ranges::find_if(m_tasks, [&](auto& r) { return IsOf(pressed, r.m_tapButton); });
		if (row != m_tasks.end()) StartTask(row->m_simpleTask);
		else if (IsOf(pressed, m_takeOffButton) && !m_flight.IsRunning()) TakeOff();
	}

	void OnTaskDoneCheck(FblSimpleTask&) override {
		CheckAllDone();
		if (!AllTaskDone) return;
		if (m_unready) m_unready->SetActive(false);
		if (m_ready) m_ready->SetActive(true);
		Owner()->Tweener().PlayTween("tw_indicatorshow");
	}

private:
	void StartTask(FblSimpleTask* task) {
		if (!task || task->IsBusy || task->IsDone) return;
		PlaySounds({m_buttonSfx});
		task->OnStartTask();
	}

	void CheckAllDone() {
		AllTaskDone = true;
		for (auto& row : m_tasks) {
			bool isDone = row.m_simpleTask && row.m_simpleTask->IsDone;
			AllTaskDone &= isDone;
			if (!row.m_indicator) continue;
			if (isDone && !row.m_indicator->IsSelfActive()) PlaySound("cling");
			row.m_indicator->SetActive(isDone);
		}
	}

	void TakeOff() {
		if (!AllTaskDone || !m_airplane) return;
		PlaySounds({m_buttonSfx});
		Owner()->Tweener().StopTween("tw_indicatorshow");
		Owner()->Tweener().PlayTween("tw_indicatorhide");
		m_flight = m_airplane->Start(m_airplane->TakingOff());
	}
};

COMPONENT(FblTowerControl)

} // namespace Kestrane::Fablion
