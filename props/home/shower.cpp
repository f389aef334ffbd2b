#include "engine/classes.h"
#include "engine/particles.h"
#include "props/home/running_water.h"

namespace Kestrane::Fablion {

// Its water grows out of the head, and shrinks back into it.
class FblShower : public FblRunningWater {
	Vector2 m_initialScale{0, 1}; // of the water while it's off
	Ref<ParticleSystem> m_showerParticle;
	RoutineHandle m_flow;

public:
	void Authored(Fields& f) override { f("m_initialScale", m_initialScale); }
	void InitComponent() override { m_showerParticle = Object().GetBelow<ParticleSystem>(); }

protected:
	void Flow() override { Restart(m_flow, Grow()); }
	void ShowAtOnce() override {
		if (m_isOn) Flow();
		else SetScale(m_initialScale);
	}

private:
	Routine Grow() {
		if (m_isOn && m_showerParticle) m_showerParticle->Play();
		const Vector2 full{1, 1}, from = m_isOn ? m_initialScale : full, to = m_isOn ? full : m_initialScale;
		co_await Glide(from, to, 0.1f, [this](Vector2 scale) { SetScale(scale); });
		if (!m_isOn && m_showerParticle) m_showerParticle->Stop();
	}
	void SetScale(Vector2 scale) {
		if (m_showerParticle) m_showerParticle->Object().SetLocalScale({scale.x, scale.y, 1});
	}
};

COMPONENT(FblShower)

} // namespace Kestrane::Fablion
