#pragma once

#include "engine/particles.h"

namespace Kestrane::Fablion {

class FblSurfacePart;

// The wave before a floating object. Its splash has the colour of the water, brightened so that it can be seen against
// it.
class FblWave : public Component {
public:
	void Authored(Fields& f) override { f("m_particleSplash", m_particleSplash); }
	void InitWave(FblSurfacePart& surface, bool ignoreParticle);

private:
	static constexpr float m_brightnessFactor = 2.5f;
	Ref<ParticleSystem> m_particleSplash;
};

} // namespace Kestrane::Fablion
