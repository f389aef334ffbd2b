#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/interface.h"
#include "engine/log.h"
#include "engine/random.h"
#include "framework/value_records.h"
#include "tween/tween_chainer.h"

namespace Tollmarrow::FablionWorld {

using Kestrane::RangeData;

// Crosses the sky, waits beyond its edge, and comes again.
class MapsPlane : public Component {
public:
	bool m_isFromRightToLeft = false;
	float m_speedMultiplier = 1; // 0 or less counts as 1
	RangeData m_delayTime;       // seconds between two crossings

	void Authored(Fields& f) override {
		f("m_isFromRightToLeft", m_isFromRightToLeft), f("m_speedMultiplier", m_speedMultiplier);
		f("m_delayTime", m_delayTime);
	}

	void Started() override {
		auto *sky = Object().Parent()->Get<RectTransform>(), *plane = Object().Get<RectTransform>();
		if (!sky || !plane) return ReportProblem("MapsPlane lacks what it needs", &Object());
		m_farRightX = (sky->Size().x + plane->Size().x) / 2;
		Start(Fly());
	}

private:
	Routine Fly() {
		float speed = 10 * (m_speedMultiplier > 0 ? m_speedMultiplier : 1) * (m_isFromRightToLeft ? -1 : 1);
		while (true) {
			co_await NextStep();
			Vector3 at = Object().LocalPosition() + Vector3(speed * StepTime, 0);
			bool isThere = speed > 0 ? at.x >= m_farRightX : at.x <= -m_farRightX;
			if (isThere) at.x = -at.x;
			Object().SetLocalPosition(at);
			if (isThere) co_await Seconds(m_delayTime.GetRand());
		}
	}

	float m_farRightX = 0;
};
COMPONENT(MapsPlane)

// Leaves a trail of little pictures behind. Each is a copy of the template, and goes when its tween "tw_para" is over.
class MapsPlaneParticle : public Component {
public:
	Ref<SceneObject> m_template, m_particlePlace;
	Ref<Image> m_templateImage; // the template's own unless it is named
	std::vector<SpritePtr> m_particleSprites;
	RangeData m_delay; // seconds between two of them

	void Authored(Fields& f) override {
		f("m_template", m_template), f("m_templateImage", m_templateImage), f("m_particlePlace", m_particlePlace);
		f("m_particleSprites", m_particleSprites), f("m_delay", m_delay);
	}

	void Started() override {
		if (m_template && !m_templateImage) m_templateImage = m_template->Get<Image>();
		if (m_template && m_templateImage && m_particlePlace && !m_particleSprites.empty()) Start(LeaveTrail());
	}

private:
	Routine LeaveTrail() {
		while (true) {
			co_await Seconds(m_delay.GetRand());
			Start(PlayParticle());
		}
	}

	Routine PlayParticle() {
		m_templateImage->sprite = m_particleSprites[RandomInt(0, int(m_particleSprites.size()))];
		m_templateImage->SetNativeSize();
		Ref<SceneObject> particle = &Clone(*m_template, m_particlePlace);
		particle->SetPosition(Object().Position());
		particle->SetActive(true);
		Kestrane::CTweenChainer tweener;
		tweener.Add(*particle, true).PlayOrGoOn("tw_para", {});
		while (tweener.Update(StepTime)) co_await NextStep();
		if (particle) particle->Destroy();
	}
};
COMPONENT(MapsPlaneParticle)

} // namespace Tollmarrow::FablionWorld
