#include "props/kitchen/grill.h"
#include "engine/classes.h"
#include "props/kitchen/cookware.h"
#include "roleplay/ground/gravityable.h"

namespace Kestrane::Fablion {

void FblGrill::Authored(Fields& f) {
	FblCooker::Authored(f);
	f("m_isAlwaysCanCook", m_isAlwaysCanCook);
}

void FblGrill::InitComponent() {
	FblCooker::InitComponent();
	if (m_isAlwaysCanCook) SetSmokeActive(true);
}

void FblGrill::OnObjectLanded(IGravityable& landed) {
	if (auto* pot = landed.Owner()->GetFblComponent<FblCookware>()) pot->SetCanCook(CanCook());
	FblCooker::OnObjectLanded(landed);
}

COMPONENT(FblGrill)

} // namespace Kestrane::Fablion
