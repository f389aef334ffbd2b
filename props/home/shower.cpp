#include "engine/classes.h"
#include "engine/particles.h"
#include "props/home/running_water.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// Its water grows out of the head, and shrinks back into it.
class FblShower : public FblRunningWater, public IUpdateableComponent {
	Vector2 m_initialScale{0, 1}; // of the water while it's off
	Ref<ParticleSystem> m_showerParticle;
	std::shared_ptr<InterpolationVec2> m_scaler;

public:
	void Authored(Fields& f) override {
		FblRunningWater::Authored(f);
		f("m_initialScale", m_initialScale);
	}
	void InitComponent() override { m_showerParticle = Object().GetBelow<ParticleSystem>(); }
	void UpdateComponent(float dt) override {
		if (auto scaler = m_scaler) scaler->Run(dt); // its end drops it
	}

protected:
	void Flow() override {
		if (m_isOn && m_showerParticle) m_showerParticle->Play();
		m_scaler = m_isOn ? std::make_shared<InterpolationVec2>(m_initialScale, Vector2{1, 1}, 0.1f)
						  : std::make_shared<InterpolationVec2>(Vector2{1, 1}, m_initialScale, 0.1f);
		m_scaler->OnLerp([this](Vector2 scale) { SetScale(scale); });
		m_scaler->OnDone([this] {
			m_scaler = nullptr;
			if (!m_isOn && m_showerParticle) m_showerParticle->Stop();
		});
	}
	void ShowAtOnce() override {
		if (m_isOn) Flow();
		else SetScale(m_initialScale);
	}

private:
	void SetScale(Vector2 scale) {
		if (m_showerParticle) m_showerParticle->Object().SetLocalScale({scale.x, scale.y, 1});
	}
};

COMPONENT(FblShower)

} // namespace Kestrane::Fablion
