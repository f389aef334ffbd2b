#include "props/travel/construction_booth.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblConstructionBoothController::Authored(Fields& f) {
	f("m_tasks", m_tasks), f("m_ledScreen", m_ledScreen), f("m_screenButton", m_screenButton);
	f("m_launchTaskButton", m_launchTaskButton), f("m_buttonSfx", m_buttonSfx);
	f("m_screenButtonSfx", m_screenButtonSfx);
}

void FblConstructionBoothController::InitComponent() {
	for (auto& entry : m_tasks)
		if (entry.m_simpleTask) entry.m_simpleTask->SetTaskController(*this);
	SetSelectedTask(0);
}

void FblConstructionBoothController::OnTap(Collider2D& pressed) {
	if (IsOf(pressed, m_launchTaskButton)) {
		StopButtonIdle();
		if (!Selected() || Selected()->IsBusy) return;
		PlaySound(m_buttonSfx);
		Selected()->OnStartTask();
	} else if (IsOf(pressed, m_screenButton) && !m_tasks.empty()) {
		SetSelectedTask((m_selectedTaskIndex + 1) % m_tasks.size());
		PlaySound(m_screenButtonSfx);
	}
}

void FblConstructionBoothController::OnTaskDoneCheck(FblSimpleTask& task) {
	if (&task == Selected() && !task.IsBusy) PlayButtonIdle();
}

// ---- The barrier

void FblConstructionBoothController::OpenBarrier(FblSimpleTask& opener) {
	m_barrierOpener = &opener;
	if (m_barrierIsOpen) return;
	m_barrierIsOpen = true;
	PlaySounds({SfxData("enter_car", false, 1, "")}, true);
	Owner()->Tweener().PlayTween(m_barrierOpenTween);
}

void FblConstructionBoothController::CloseBarrier(FblSimpleTask& opener) {
	if (m_barrierOpener != &opener) return;
	Owner()->Tweener().PlayOrGoOn(m_barrierCloseTween, [this] { m_barrierIsOpen = false; });
}

// ---- The screen

void FblConstructionBoothController::SetSelectedTask(size_t index) {
	m_selectedTaskIndex = index;
	if (Selected() && !Selected()->IsBusy) PlayButtonIdle();
	else StopButtonIdle();
	if (m_ledScreen && index < m_tasks.size()) m_ledScreen->sprite = m_tasks[index].m_screenSprite;
}

void FblConstructionBoothController::PlayButtonIdle() { Owner()->Tweener().PlayTween(m_tapEnableTween); }
void FblConstructionBoothController::StopButtonIdle() {
	Owner()->Tweener().StopTween(m_tapEnableTween);
	Owner()->Tweener().PlayTween(m_tapDisableTween);
}

FblSimpleTask* FblConstructionBoothController::Selected() const {
	return m_selectedTaskIndex < m_tasks.size() ? m_tasks[m_selectedTaskIndex].m_simpleTask.Get() : nullptr;
}

COMPONENT(FblConstructionBoothController)

} // namespace Kestrane::Fablion
