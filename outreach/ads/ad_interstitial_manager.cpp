#include "outreach/ads/ad_interstitial_manager.h"
#include "engine/classes.h"

namespace Kestrane::Monetization {

void AdInterstitialManager::Add(std::shared_ptr<IInterstitial> interstitial) {
	if (std::ranges::find(m_interstitials, interstitial) == m_interstitials.end())
		m_interstitials.push_back(std::move(interstitial));
}

void AdInterstitialManager::Show(const std::function<void()>& onShow) {
	if (!HasInitialized || m_interstitials.empty()) return;
	ShowFirstReady(m_interstitials, [](IInterstitial& ad) { return ad.ShowInterstitial(); });
	if (onShow) onShow();
}

COMPONENT(AdInterstitialManager)

} // namespace Kestrane::Monetization
