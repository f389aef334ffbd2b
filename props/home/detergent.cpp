#include "engine/classes.h"
#include "engine/particles.h"
#include "framework/string_ext.h"
#include "props/constants.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A bottle that tilts and pours while it is held over a place called "DetergentPlace...".
class FblDetergent : public FblComponentActive, public IMoveColliderTrigger {
	static constexpr float m_pourRotation = 40, m_pourRotateInterval = 0.2f;
	static constexpr const char* m_pourTween = Constants::TwPourRotationName;

	Ref<ParticleSystem> m_particle;
	bool m_isReverse = false; // tilts the other way
	RoutineHandle m_standUp;

public:
	void Authored(Fields& f) override { f("m_particle", m_particle), f("m_isReverse", m_isReverse); }

	void InitComponent() override {
		RotationData tilted(m_isReverse ? -m_pourRotation : m_pourRotation, m_pourRotateInterval);
		if (Part()) Owner()->Tweener().AddTween(CTweenRotation(m_pourTween, TargetType::Transform, *Part(), {tilted}));
		if (m_particle) m_particle->Stop();
	}

	void OnDragged(const ColliderTriggerData& data) override {
		if (IsForDetergent(data.place)) SetPour(true);
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		if (IsForDetergent(data.place)) SetPour(false);
	}

private:
	SceneObject* Part() const { return Owner()->Parts().Trans(); }

	static bool IsForDetergent(const std::string& place) {
		return StringExt::ToLower(place).starts_with("detergentplace");
	}

	void SetPour(bool isPouring) {
		Owner()->Tweener().StopTween(m_pourTween);
		m_standUp.Stop();
		if (isPouring) {
			PlaySound("detergent_pour");
			Owner()->Tweener().PlayTween(m_pourTween);
			if (m_particle) m_particle->Play();
		} else {
			StandUp();
			if (m_particle) m_particle->Stop();
		}
	}

	// From wherever the tilt had reached.
	void StandUp() {
		if (!Part()) return;
		float angle = std::remainder(Part()->LocalAngle(), 360.0f);
		m_standUp = Start(Glide(angle, 0, 0.1f, [this](float tilt) { Part()->SetLocalAngle(tilt); }));
	}
};

COMPONENT(FblDetergent)

} // namespace Kestrane::Fablion
