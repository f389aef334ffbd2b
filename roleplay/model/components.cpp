#include "engine/classes.h"

namespace Kestrane::Fablion {

#define LIST(X)                                                                                                        \
	X(FblGeneralParticlePool)                                                                                          \
	X(FblMotion) X(FblObject) X(FblParticleColor) X(FblParticlePlayer) X(FblParticleResize) X(FblParticleStopper)
COMPONENTS(RegisterModel, LIST)
#undef LIST

} // namespace Kestrane::Fablion
