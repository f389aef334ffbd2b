#include "engine/classes.h"

namespace Tollmarrow::Fablion {

COMPONENTS(RegisterSample, SampleCurves, SampleLanguages, SamplePlane)

} // namespace Tollmarrow::Fablion
