#pragma once

#include "framework/timer.h"
#include "outreach/ads/ad_system.h"
#include <optional>

namespace Kestrane::Monetization {

class IRewardAdListener {
public:
	virtual ~IRewardAdListener() = default;
	virtual void OnRewarded() = 0;
};

class IReward {
public:
	virtual ~IReward() = default;
	virtual int Order() const = 0;
	virtual bool ShowReward(IRewardAdListener& listener) = 0; // false: none is ready
};

// Advertisements that somebody watches for something. Only who asked last gets it.
class AdRewardManager : public Component, public IAdsManager, public IRewardAdListener {
public:
	void Add(std::shared_ptr<IReward> reward);
	void Show(IRewardAdListener& listener);
	void OnRewarded() override { m_rewardedTimer.emplace(0.1f); }
	void UpdateAdManager(float dt) override;

private:
	std::vector<std::shared_ptr<IReward>> m_rewards;
	Ref<IRewardAdListener> m_rewardListener;
	std::optional<Timer> m_rewardedTimer; // until it is handed over
};

} // namespace Kestrane::Monetization
