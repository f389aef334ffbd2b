#include "roleplay/interaction/surface.h"
#include "engine/classes.h"
#include "roleplay/interaction/gravity_controller.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

void FblSurfacePart::InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData) {
	FblUnmoveColliderPart::InitCollideablePart(collideable, collideableData);
	if (GetCollider2D())
		GetCollider2D()->size.y = std::max(GetCollider2D()->size.y, 0.01f); // a flat one couldn't be hit
}

void FblSurfacePart::InitChildCount() {
	FblGameController* game = GetFblCollideable()->Controller();
	if (!game) return;
	for (auto& child : Object().Children())
		if (FblObject* object = child ? child->Get<FblObject>() : nullptr; object && object->IsSetUp())
			game->GetGravityController().AddLastSurfaceData(*object, *this);
}

COMPONENT(FblSurface)
COMPONENT(FblSurfacePart)

} // namespace Kestrane::Fablion
