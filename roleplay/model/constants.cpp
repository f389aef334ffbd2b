#include "roleplay/model/constants.h"
#include "engine/layers.h"

namespace Kestrane::Fablion::Constants {

void NameLayers() {
	NameLayer(LayerSurface, LayerSurfaceIndex);
	NameLayer(LayerCollider, LayerColliderIndex);
	NameLayer(LayerUserInput, LayerUserInputIndex);
}

} // namespace Kestrane::Fablion::Constants
