#include "game.h"

void RegisterEngine();
namespace Kestrane {
void RegisterFramework();
void RegisterTween();
} // namespace Kestrane

namespace Tollmarrow::Fablion {
void RegisterSample();
}

void RegisterGame() {
	RegisterEngine();
	Kestrane::RegisterFramework();
	Kestrane::RegisterTween();
	Tollmarrow::Fablion::RegisterSample();
}
