#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// A sheet of paper or a letter.
class FblPaper : public FblComponentActive {};

} // namespace Kestrane::Fablion
