#pragma once

#include "props/travel/simple_task.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// One picture of the booth's screen, and the vehicle that it launches.
struct BoothTasks {
	SpritePtr m_screenSprite;
	Ref<FblSimpleTask> m_simpleTask;
	void List(Fields& f) { f("m_screenSprite", m_screenSprite), f("m_simpleTask", m_simpleTask); }
};

// At the building site's gate: one button chooses a vehicle, the other one calls it. They pass its barrier on their
// way. It stands before its vehicles in the location.
class FblConstructionBoothController : public FblComponentActive, public IUserInputTap, public ISimpleTaskController {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override { Owner()->Tweener().ShowEnd(m_barrierCloseTween); } // nobody is on the way
	void OnTap(Collider2D& pressed) override;
	void OnTaskDoneCheck(FblSimpleTask& task) override;

	void OpenBarrier(FblSimpleTask& opener);
	bool IsBarrierOpen() const { return m_barrierIsOpen && !Owner()->Tweener().IsTweenPlaying(m_barrierOpenTween); }
	void CloseBarrier(FblSimpleTask& opener); // only who opened it last does

private:
	void SetSelectedTask(size_t index);
	void PlayButtonIdle(); // it glows: there is a vehicle to call
	void StopButtonIdle();
	FblSimpleTask* Selected() const;

	static constexpr const char *m_tapEnableTween = "tw_enable", *m_tapDisableTween = "tw_disable";
	static constexpr const char *m_barrierOpenTween = "tw_barrier_open", *m_barrierCloseTween = "tw_barrier_close";
	std::vector<BoothTasks> m_tasks;
	Ref<SpriteRenderer> m_ledScreen;
	Ref<FblTapArea> m_screenButton, m_launchTaskButton;
	std::string m_buttonSfx = "button", m_screenButtonSfx = "cute_button";

	size_t m_selectedTaskIndex = 0;
	bool m_barrierIsOpen = false;
	Ref<FblSimpleTask> m_barrierOpener;
};

} // namespace Kestrane::Fablion
