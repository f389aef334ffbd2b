#pragma once

#include "engine/particles.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Leans over in the hand, and farther while it pours.
class TiltInHand : public FblComponentActive,
				   public IMoveColliderTrigger,
				   public IStartDragListener,
				   public IEndDragListener {
public:
	void OnStartDrag() override { Restart(m_dragCoroutine, LeanInHand()); }
	void OnEndDrag() override {
		m_pourCoroutine.Stop();
		m_dragCoroutine.Stop();
		m_dragCtr = m_pourCtr = 0;
	}

protected:
	static constexpr float m_tiltTime = 0.3f;
	Ref<ParticleSystem> m_pouringEffect;
	float m_dragCtr = 0, m_pourCtr = 0; // how far it leans for each
	RoutineHandle m_pourCoroutine, m_dragCoroutine;

	virtual void FixAngle() = 0;
	void Lean(float dragged, float pouring) {
		float angle = dragged * m_dragCtr;
		angle += (pouring - angle) * m_pourCtr;
		if (SceneObject* parts = Owner()->Parts().Trans()) parts->SetLocalAngle(angle);
	}

	Wait Tilt(float& counter, float to) {
		return {[this, &counter, to](float dt) {
			counter = std::clamp(to, counter - dt / m_tiltTime, counter + dt / m_tiltTime);
			FixAngle();
			return counter == to;
		}};
	}
	Routine StopPour() {
		if (m_pouringEffect) m_pouringEffect->Stop();
		co_await Tilt(m_pourCtr, 0);
	}

private:
	// Each step anew: being carried turns the same part.
	Routine LeanInHand() {
		co_await Wait{[this](float dt) {
			m_dragCtr = std::min(m_dragCtr + dt / m_tiltTime, 1.0f);
			FixAngle();
			return false;
		}};
	}
};

} // namespace Kestrane::Fablion
