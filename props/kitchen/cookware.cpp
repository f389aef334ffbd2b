#include "props/kitchen/cookware.h"
#include "engine/classes.h"
#include "props/kitchen/grill.h"
#include "props/kitchen/stove.h"

namespace Kestrane::Fablion {

// The stove and the grill are as they were left; what was cooked is.
void FblCookware::OnStartGame() {
	FblObject* below = Owner()->Parenting().Parent();
	if (!below) return;
	if (auto* stove = below->GetFblComponent<FblStove>())
		CheckIfCanCookOnStartOnly(stove->IsHotAt(Owner()->RootTransform().Pos().x));
	else if (auto* grill = below->GetFblComponent<FblGrill>()) CheckIfCanCookOnStartOnly(grill->CanCook());
}

void FblCookware::OnPlaceSubmit(const ColliderTriggerData& data) {
	if (auto* stove = data.placeOwner.GetFblComponent<FblStove>())
		SetCanCook(stove->IsHotAt(data.collidedPart2->Object().Position().x));
}

void FblCookware::OnLanded(FblSurfacePart& surface) {
	if (auto* stove = surface.OwnerObject()->GetFblComponent<FblStove>())
		SetCanCook(stove->IsHotAt(Owner()->RootTransform().Pos().x));
}

COMPONENT(FblCookware)

} // namespace Kestrane::Fablion
