#include "outreach/ads/ad_system.h"
#include "engine/classes.h"
#include "outreach/ads/ad_network.h"

namespace Kestrane::Monetization {

void AdSystem::InitSystem() {
	for (auto* manager : Object().GetAllBelow<IAdsManager>()) m_adsManagers.push_back(manager);
}

void AdSystem::UpdateSystem(float dt) {
	DoWhatWaits();
	for (auto& manager : m_adsManagers) manager->UpdateAdManager(dt);
}

COMPONENT(AdSystem)

} // namespace Kestrane::Monetization
