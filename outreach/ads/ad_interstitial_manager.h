#pragma once

#include "outreach/ads/ad_system.h"

namespace Kestrane::Monetization {

class IInterstitial {
public:
	virtual ~IInterstitial() = default;
	virtual int Order() const = 0;
	virtual bool ShowInterstitial() = 0; // false: none is ready
};

// Advertisements between two scenes.
class AdInterstitialManager : public Component, public IAdsManager {
public:
	bool HasInitialized = false;

	void Init(int /*maxInterval*/) { HasInitialized = true; }
	void Add(std::shared_ptr<IInterstitial> interstitial);
	void Show(const std::function<void()>& onShow); // onShow: it has tried
	void UpdateAdManager(float) override {}

private:
	std::vector<std::shared_ptr<IInterstitial>> m_interstitials;
};

} // namespace Kestrane::Monetization
