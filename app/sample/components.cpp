#include "engine/classes.h"

namespace Tollmarrow::Fablion {

#define LIST(X) X(SampleCurves) X(SampleLanguages) X(SamplePlane)
COMPONENTS(RegisterSample, LIST)
#undef LIST

} // namespace Tollmarrow::Fablion
