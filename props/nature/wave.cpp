#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/ground/water_area.h"

namespace Kestrane::Fablion {

// The wave in front of a floating object. Its splash has the colour of the water, brightened so that it can be seen
// against it.
class FblWave : public Component, public IWave {
	static constexpr float m_brightnessFactor = 2.5f;
	Ref<ParticleSystem> m_particleSplash;

public:
	void Authored(Fields& f) override { f("m_particleSplash", m_particleSplash); }

	void InitWave(FblSurfacePart& surface, bool ignoreParticle) override {
		UnmoveCollideableData* data = surface.GetUnmoveCollideableData();
		if (!m_particleSplash || !data) return;
		Color water = ToColor(data->m_waterColor);
		m_particleSplash->startColor = {{0,
			{water.r * m_brightnessFactor, water.g * m_brightnessFactor, water.b * m_brightnessFactor,
				m_brightnessFactor}}};
		if (!ignoreParticle) m_particleSplash->Play();
	}
};

COMPONENT(FblWave)

} // namespace Kestrane::Fablion
