#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENTS(RegisterModel, FblGeneralParticlePool, FblMotion, FblObject, FblParticleColor, FblParticlePlayer,
	FblParticleResize, FblParticleStopper)

} // namespace Kestrane::Fablion
