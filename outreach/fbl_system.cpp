#include "outreach/fbl_system.h"
#include "engine/classes.h"
#include "engine/resources.h"

namespace Kestrane::Fablion {

void FblSystem::StartSystem(KesEngine&) {
	auto store = LoadText("BillingMode", Missing::IsFine);
	IsAmazon = store && store->find("GooglePlay") == std::string::npos;
}

COMPONENT(FblSystem)

} // namespace Kestrane::Fablion
