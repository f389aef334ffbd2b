#include "engine/classes.h"
#include "props/travel/simple_task.h"
#include "roleplay/hand/user_input.h"

// The game on the runway: choose a plane on the panel, send it all the cars that the board shows, and let it fly.

namespace Tollmarrow::FablionWorld {
using namespace Kestrane;
using namespace Kestrane::Fablion;

class AirplaneRunwayTaskController;
class AirplaneTakeOffPermision;

// A car that drives in, does its work and drives out.
class AirplaneTask : public FblSimpleTask {
	std::string m_twIdle = "tw_idle", m_twMoveIn = "tw_move_in", m_twAction = "tw_action", m_twMoveOut = "tw_move_out";
	std::string m_twReset = "tw_reset";
	std::vector<SfxData> m_onActionSfx;

public:
	Ref<AirplaneRunwayTaskController> m_taskController;

	void Authored(Fields& f) override {
		f("m_twIdle", m_twIdle), f("m_twMoveIn", m_twMoveIn), f("m_twAction", m_twAction);
		f("m_twMoveOut", m_twMoveOut), f("m_twReset", m_twReset), f("m_onActionSfx", m_onActionSfx);
	}
	void OnStartTask() override { Start(Work()); }
	void OnDoneTask() override;
	void OnResetTask() override {
		FblSimpleTask::OnResetTask();
		Owner()->Tweener().PlayTween(m_twReset);
	}

private:
	Routine Work() {
		Owner()->Tweener().PlayTween(m_twIdle);
		PlaySound("truck", true);
		co_await Way(m_twMoveIn);
		PlaySounds(m_onActionSfx);
		co_await Way(m_twAction);
		PlaySound("truck", true);
		co_await Way(m_twMoveOut);
		OnDoneTask();
	}
};

// The small screen above a button of the board: whether its car has still to come.
class AirplaneRunwayTaskControllerMonitor : public Component {
	Ref<SpriteRenderer> m_taskDisplay; // seen until the task is done
	Ref<SpriteRenderer> m_taskProgressIcon;
	SpritePtr m_taskWarningIcon, m_taskCompleteIcon;

public:
	Ref<SpriteRenderer> m_taskIcon;

	void Authored(Fields& f) override {
		f("m_taskIcon", m_taskIcon), f("m_taskDisplay", m_taskDisplay), f("m_taskProgressIcon", m_taskProgressIcon);
		f("m_taskWarningIcon", m_taskWarningIcon), f("m_taskCompleteIcon", m_taskCompleteIcon);
	}
	void Reset() { Show(1, m_taskWarningIcon); }
	void SetDone() { Show(0, m_taskCompleteIcon); }

private:
	void Show(float alpha, const SpritePtr& progress) {
		if (m_taskDisplay) m_taskDisplay->color.a = alpha;
		if (m_taskProgressIcon) m_taskProgressIcon->sprite = progress;
	}
};

struct RunwayTaskButton {
	Ref<FblTapArea> m_tapArea;
	Ref<SceneObject> m_idleLight;
	std::string m_tweenIdle;
	Ref<AirplaneTask> m_task;
	Ref<AirplaneRunwayTaskControllerMonitor> m_monitor;
	bool m_isTappable = false;

	void List(Fields& f) {
		f("m_tapArea", m_tapArea), f("m_idleLight", m_idleLight), f("m_tweenIdle", m_tweenIdle);
		f("m_task", m_task), f("m_monitor", m_monitor);
	}
	void Enable(FblObject& board) {
		SetIdle(board, true);
		if (m_monitor) m_monitor->Reset();
	}
	void SetIdle(FblObject& board, bool isIdle) { // it glows until it's tapped
		m_isTappable = isIdle;
		if (m_idleLight) m_idleLight->SetActive(isIdle);
		if (isIdle) board.Tweener().PlayTween(m_tweenIdle);
		else board.Tweener().StopTween(m_tweenIdle);
	}
};

struct AirplaneSelection {
	Ref<FblTapArea> m_tapArea;
	Ref<FblObject> m_airplaneObj;
	SpritePtr m_airplaneIcon;
	void List(Fields& f) {
		f("m_tapArea", m_tapArea), f("m_airplaneObj", m_airplaneObj), f("m_airplaneIcon", m_airplaneIcon);
	}
};

class AirplaneSelectionPanel : public FblComponentActive, public IUserInputTap {
	Ref<AirplaneRunwayTaskController> m_runwayTask;
	Ref<SpriteRenderer> m_displayMonitor;
	std::vector<AirplaneSelection> m_airplanes;
	SfxData m_buttonSound{"cute_button", ""}, m_airplaneShowSfx{"plane_start", ""}, m_airplaneFlySound{"plane", ""};
	std::string m_tweenIdle = "tw_idle", m_tweenOff = "tw_off"; // of the panel
	std::string m_tweenShow = "tw_show", m_tweenFly = "tw_fly"; // of the planes

	int m_currentSelectPlaneIndex = -1;
	bool m_isPlayable = false, m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_runwayTask", m_runwayTask), f("m_displayMonitor", m_displayMonitor), f("m_airplanes", m_airplanes);
		f("m_buttonSound", m_buttonSound), f("m_airplaneShowSfx", m_airplaneShowSfx);
		f("m_airplaneFlySound", m_airplaneFlySound), f("m_tweenIdle", m_tweenIdle), f("m_tweenOff", m_tweenOff);
		f("m_tweenShow", m_tweenShow), f("m_tweenFly", m_tweenFly);
	}
	void OnStartGame() override { SetPlayable(true); }

	void OnTap(Collider2D& pressed) override;

	void SetPlayable(bool isPlayable) {
		m_isPlayable = isPlayable;
		if (isPlayable) return Owner()->Tweener().PlayTween(m_tweenIdle);
		if (m_displayMonitor) m_displayMonitor->sprite = nullptr;
		Owner()->Tweener().StopTween(m_tweenIdle);
		Owner()->Tweener().PlayTween(m_tweenOff);
	}

	bool HasPlane() const { return m_currentSelectPlaneIndex >= 0; }
	void Fly(std::function<void()> whenFlown) {
		if (!HasPlane()) return;
		PlaySounds({m_airplaneFlySound});
		if (FblObject* plane = m_airplanes[size_t(m_currentSelectPlaneIndex)].m_airplaneObj)
			plane->Tweener().PlayOrGoOn(m_tweenFly, std::move(whenFlown));
	}
	void TakeOff(std::function<void()> whenFlown) {
		Fly([this, whenFlown] {
			whenFlown();
			m_currentSelectPlaneIndex = -1;
			SetPlayable(true);
		});
	}

private:
	void Show(int index) {
		if (index == m_currentSelectPlaneIndex) return;
		auto& selection = m_airplanes[size_t(index)];
		PlaySounds({m_buttonSound, m_airplaneShowSfx});
		m_currentSelectPlaneIndex = index;
		if (m_displayMonitor) m_displayMonitor->sprite = selection.m_airplaneIcon;
		if (!selection.m_airplaneObj) return;
		m_isBusy = true;
		selection.m_airplaneObj->Tweener().FastForward(); // it may still be in the air: where it stopped, it would stay
		selection.m_airplaneObj->Tweener().PlayOrGoOn(m_tweenShow, [this] { m_isBusy = false; });
	}
};

class AirplaneTakeOffPermision : public FblComponentActive, public IUserInputTap {
	Ref<AirplaneSelectionPanel> m_airplaneSelectionPanel;
	Ref<AirplaneRunwayTaskController> m_airplaneTaskController;
	Ref<FblTapArea> m_takeOff;
	SfxData m_buttonSound{"cute_button", ""};
	std::string m_tweenIdle = "tw_idle", m_tweenOff = "tw_off";
	bool m_isPlayable = false;

public:
	void Authored(Fields& f) override {
		f("m_airplaneSelectionPanel", m_airplaneSelectionPanel);
		f("m_airplaneTaskController", m_airplaneTaskController), f("m_takeOff", m_takeOff);
		f("m_buttonSound", m_buttonSound), f("m_tweenIdle", m_tweenIdle), f("m_tweenOff", m_tweenOff);
	}
	void OnStartGame() override { SetPlayable(false); }

	void OnTap(Collider2D& pressed) override;

	void SetPlayable(bool isPlayable) {
		m_isPlayable = isPlayable;
		if (isPlayable) return Owner()->Tweener().PlayTween(m_tweenIdle);
		Owner()->Tweener().StopTween(m_tweenIdle);
		Owner()->Tweener().PlayTween(m_tweenOff);
	}
};

class AirplaneRunwayTaskController : public FblComponentActive, public IUserInputTap {
	Ref<AirplaneSelectionPanel> m_airplaneSelectionPanel;
	Ref<AirplaneTakeOffPermision> m_takeOffPermision;
	Ref<SpriteRenderer> m_displayMonitor, m_monitorLoading;
	std::vector<RunwayTaskButton> m_runwayTasks;
	std::string m_loading = "tw_loading";
	SfxData m_buttonSound{"cute_button", ""};

	Ref<AirplaneTask> m_currentTask; // whose picture the great screen shows

public:
	void Authored(Fields& f) override {
		f("m_airplaneSelectionPanel", m_airplaneSelectionPanel), f("m_takeOffPermision", m_takeOffPermision);
		f("m_displayMonitor", m_displayMonitor), f("m_monitorLoading", m_monitorLoading);
		f("m_runwayTasks", m_runwayTasks), f("m_loading", m_loading), f("m_buttonSound", m_buttonSound);
	}
	void InitComponent() override {
		for (auto& button : m_runwayTasks)
			if (button.m_task) button.m_task->m_taskController = this;
	}
	void OnStartGame() override {
		SetPlayable(false);
		ShowScreen(nullptr);
	}

	// All buttons light up, or go dark.
	void SetPlayable(bool isPlayable) {
		for (auto& button : m_runwayTasks)
			if (isPlayable) button.Enable(*Owner());
			else button.SetIdle(*Owner(), false);
	}

	void OnTap(Collider2D& pressed) override {
		auto button = std::ranges::find_if(m_runwayTasks, [&](auto& b) { return IsOf(pressed, b.m_tapArea); });
		if (button == m_runwayTasks.end() || !button->m_isTappable || !button->m_task) return;
		if (m_airplaneSelectionPanel) m_airplaneSelectionPanel->SetPlayable(false);
		PlaySounds({m_buttonSound});
		button->SetIdle(*Owner(), false);
		ShowScreen(&*button);
		button->m_task->OnStartTask();
	}

	void SetDoneTask(AirplaneTask& task) {
		for (auto& button : m_runwayTasks)
			if (button.m_task == &task && button.m_monitor) button.m_monitor->SetDone();
		if (m_currentTask == &task) ShowScreen(nullptr);
		CheckDone();
	}

	void ResetTask() {
		for (auto& button : m_runwayTasks)
			if (button.m_task) button.m_task->OnResetTask();
	}

private:
	void CheckDone() {
		bool areAllDone =
			std::ranges::all_of(m_runwayTasks, [](auto& button) { return button.m_task && button.m_task->IsDone; });
		if (areAllDone && m_takeOffPermision) m_takeOffPermision->SetPlayable(true);
	}

	// The picture of the car that works, with the loading mark round it; none: dark.
	void ShowScreen(const RunwayTaskButton* button) {
		m_currentTask = button ? button->m_task.Get() : nullptr;
		SpriteRenderer* icon = button && button->m_monitor ? button->m_monitor->m_taskIcon.Get() : nullptr;
		if (m_displayMonitor) m_displayMonitor->sprite = icon ? icon->sprite : nullptr;
		SetLoading(button);
	}
	void SetLoading(bool isLoading) {
		if (m_monitorLoading) m_monitorLoading->color.a = isLoading ? 1 : 0;
		if (isLoading) Owner()->Tweener().PlayTween(m_loading);
		else Owner()->Tweener().StopTween(m_loading);
	}
};

// ---- What they tell each other

void AirplaneTask::OnDoneTask() {
	FblSimpleTask::OnDoneTask();
	Owner()->Tweener().StopTween(m_twIdle);
	if (m_taskController) m_taskController->SetDoneTask(*this);
}

void AirplaneSelectionPanel::OnTap(Collider2D& pressed) {
	if (!m_isPlayable || m_isBusy) return;
	auto chosen = std::ranges::find_if(m_airplanes, [&](auto& plane) { return IsOf(pressed, plane.m_tapArea); });
	if (chosen == m_airplanes.end()) return;
	int index = int(chosen - m_airplanes.begin());
	if (index != m_currentSelectPlaneIndex) Fly({});
	Show(index);
	if (m_runwayTask) m_runwayTask->SetPlayable(true);
}

void AirplaneTakeOffPermision::OnTap(Collider2D& pressed) {
	if (!m_isPlayable || !IsOf(pressed, m_takeOff)) return;
	if (!m_airplaneSelectionPanel || !m_airplaneSelectionPanel->HasPlane()) return;
	PlaySounds({m_buttonSound});
	SetPlayable(false);
	m_airplaneSelectionPanel->TakeOff([this] {
		if (m_airplaneTaskController) m_airplaneTaskController->ResetTask();
	});
}

COMPONENT(AirplaneTask)
COMPONENT(AirplaneRunwayTaskControllerMonitor)
COMPONENT(AirplaneSelectionPanel)
COMPONENT(AirplaneTakeOffPermision)
COMPONENT(AirplaneRunwayTaskController)

} // namespace Tollmarrow::FablionWorld
