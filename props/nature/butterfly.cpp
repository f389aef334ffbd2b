#include "engine/classes.h"
#include "engine/particles.h"
#include "engine/random.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/colliders.h"
#include "roleplay/places/stickable.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// Flutters about in the place that it was put into, in one curve after the other.
class Butterfly : public FblComponentActive,
				  public IUpdateableComponent,
				  public IStartDragListener,
				  public IStickedDoneListener {
	float curveIntensity = 0.5f; // how often it curves upwards: from 0.5, never, to 1, every other time
	float speed = 2;             // units a second
	Ref<SpriteRenderer> m_sprite;
	Ref<ParticleSystem> m_particle;
	std::string m_tweenFly = "tw_flap", m_tweenNormalize = "tw_normalize";

	bool m_isFly = false;
	Vector2 m_lowest, m_highest; // where its middle may be, seen from the place
	std::vector<Vector2> m_curve;
	float m_journeyLength = 0, m_currentDistance = 0;

public:
	void Authored(Fields& f) override {
		f("curveIntensity", curveIntensity), f("speed", speed), f("m_sprite", m_sprite), f("m_particle", m_particle);
		f("m_tweenFly", m_tweenFly), f("m_tweenNormalize", m_tweenNormalize);
	}

	void OnStartGame() override { SetFly(true); }
	void OnSticked(FblPlaceColliderPart&) override { SetFly(true); }
	void OnStartDrag() override { SetFly(false); }

	void UpdateComponent(float dt) override {
		if (!m_isFly || Owner()->IsInAction) return;
		m_currentDistance += speed * dt;
		if (m_currentDistance > m_journeyLength) GenerateNewTargetPoint();
		if (m_journeyLength == 0) return; // a place without room: it only flaps
		Owner()->RootTransform().SetLocalPos(CalculateCurvePoint(m_currentDistance / m_journeyLength));
	}

private:
	void SetFly(bool isFly) {
		m_isFly = isFly && MeasurePlace();
		if (m_particle) m_isFly ? m_particle->Play() : m_particle->Stop();
		if (m_isFly) {
			Owner()->Tweener().PlayTween(m_tweenFly);
			GenerateNewTargetPoint();
		} else {
			Owner()->Tweener().StopTween(m_tweenFly);
			Owner()->Tweener().PlayTween(m_tweenNormalize);
		}
	}

	bool MeasurePlace() {
		FblUnmoveColliderPart* place = Owner()->Parenting().GetUnmoveColliderPart();
		BoxCollider2D* box = place ? place->GetCollider2D() : nullptr;
		if (!box) return false;
		Vector2 own = m_sprite && m_sprite->sprite ? m_sprite->sprite->size : Vector2();
		if (dynamic_cast<FblSurfacePart*>(place) && box->size.y < own.y) return false; // on a table it rests
		Vector2 room{std::max(box->size.x - own.x, 0.0f) / 2, std::max(box->size.y - own.y, 0.0f) / 2};
		m_lowest = box->offset - room, m_highest = box->offset + room;
		return true;
	}

	void GenerateNewTargetPoint() {
		Vector2 start = Owner()->RootTransform().LocalPos();
		Vector2 target{RandomFloat(m_lowest.x, m_highest.x), RandomFloat(m_lowest.y, m_highest.y)};
		float way = Distance(start, target), side = curveIntensity * RandomFloat(0, 1) < 0.5f ? -1.0f : 1.0f;
		Vector2 control = (start + target) * 0.5f;
		control.y = std::clamp(control.y + side * way, m_lowest.y, m_highest.y);
		m_curve = {start, control, target};
		m_currentDistance = m_journeyLength = 0;
		for (int i = 0; i < 10; i++)
			m_journeyLength += Distance(CalculateCurvePoint(float(i) / 10), CalculateCurvePoint(float(i + 1) / 10));
	}

	Vector2 CalculateCurvePoint(float t) const {
		return m_curve[0] * ((1 - t) * (1 - t)) + m_curve[1] * (2 * (1 - t) * t) + m_curve[2] * (t * t);
	}
};

COMPONENT(Butterfly)

} // namespace Kestrane::Fablion
