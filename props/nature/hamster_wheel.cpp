#include "engine/classes.h"
#include "props/behaviours/saved_angle.h"
#include "props/nature/animal.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/gravityable.h"

namespace Kestrane::Fablion {

// Turns faster and faster while an animal runs in it, and runs down without one.
class FblHamsterWheel : public FblComponentActive,
						public IUpdateableComponent,
						public ISurfaceColliderTrigger,
						public ISurfaceColliderRemoved,
						public IObjFallIntoSurfaceChecker {
	Ref<SceneObject> m_spinningPart, m_rollingSurface;
	float m_maxRPS = 5; // turns per second; below 0 the other way round
	float m_rpsIncrement = 1;
	float m_currentRps = 0;
	bool m_hasHamster = false;

public:
	void Authored(Fields& f) override {
		f("m_spinningPart", m_spinningPart), f("m_rollingSurface", m_rollingSurface), f("m_maxRPS", m_maxRPS);
		f("m_rpsIncrement", m_rpsIncrement);
	}
	void Saved(Fields& f) override { SavedAngle(f, m_spinningPart); }
	void OnStartGame() override { SetHamster(m_rollingSurface && m_rollingSurface->GetBelow<FblAnimal>()); }

	bool IsValidFallingObj(FblObject& falling) override { return falling.GetFblComponent<FblAnimal>(); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable&) override { SetHamster(true); }
	void OnObjectRemoved(IGravityable*) override { SetHamster(false); }

	void UpdateComponent(float dt) override {
		float wanted = m_hasHamster ? m_maxRPS : 0, change = std::abs(m_rpsIncrement) * dt;
		m_currentRps = std::clamp(wanted, m_currentRps - change, m_currentRps + change);
		if (m_spinningPart && m_currentRps != 0)
			m_spinningPart->SetLocalAngle(m_spinningPart->LocalAngle() + m_currentRps * 360 * dt);
	}

private:
	void SetHamster(bool isThere) {
		if (m_hasHamster == isThere) return;
		m_hasHamster = isThere;
		Owner()->Tweener().StopTween(isThere ? "tw_stop" : "tw_spin");
		Owner()->Tweener().PlayTween(isThere ? "tw_spin" : "tw_stop");
	}
};

COMPONENT(FblHamsterWheel)

} // namespace Kestrane::Fablion
