#pragma once

#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// A ride that a tap starts: all its own movements play once, and until they end nobody gets on or is handed anything.
// At rest a sign blinks.
class FblTapRide : public FblComponentActive,
				   public IUpdateableComponent,
				   public IUserInputTap,
				   public IUnmoveColliderDisabler {
public:
	void Authored(Fields& f) override { f("m_indicator", m_indicator); }
	void InitComponent() override { ShowIndicator(false); }

	void OnTap(Collider2D&) override {
		if (!IsActive() || m_moving) return;
		PlayStartSounds();
		ShowIndicator(false);
		SetMoving(true);
		Owner()->Tweener().PlayAllThatEnd([this] {
			SetMoving(false);
			StepInFrontOf(*Owner()); // what was put down below it
			m_timer = Timer(m_timerInterval);
		});
	}
	void UpdateComponent(float dt) override {
		if (m_moving || m_timer.UpdateTimer(dt)) return;
		ShowIndicator(m_indicator && !m_indicator->IsSelfActive());
		m_timer = Timer(m_timerInterval);
	}

protected:
	virtual void PlayStartSounds() = 0;

private:
	void SetMoving(bool isMoving) {
		m_moving = isMoving;
		BlockPlaces(*Owner(), *this, isMoving);
		BlockHeldPlaces(*Owner(), *this, isMoving);
	}
	void ShowIndicator(bool isShown) {
		if (m_indicator) m_indicator->SetActive(isShown);
	}

	static constexpr float m_timerInterval = 0.7f;
	Ref<SceneObject> m_indicator;
	Timer m_timer{m_timerInterval};
	bool m_moving = false;
};

} // namespace Kestrane::Fablion
