#include "props/nature/wave.h"
#include "engine/classes.h"
#include "roleplay/interaction/surface.h"

namespace Kestrane::Fablion {

void FblWave::InitWave(FblSurfacePart& surface, bool ignoreParticle) {
	UnmoveCollideableData* data = surface.GetUnmoveCollideableData();
	if (!m_particleSplash || !data) return;
	Color water = ToColor(data->m_waterColor);
	m_particleSplash->startColor = {{0,
		{water.r * m_brightnessFactor, water.g * m_brightnessFactor, water.b * m_brightnessFactor,
			m_brightnessFactor}}};
	if (!ignoreParticle) m_particleSplash->Play();
}

COMPONENT(FblWave)

} // namespace Kestrane::Fablion
