#include "outreach/ads/ad_reward_manager.h"
#include "engine/classes.h"

namespace Kestrane::Monetization {

void AdRewardManager::Add(std::shared_ptr<IReward> reward) {
	if (std::ranges::find(m_rewards, reward) == m_rewards.end()) m_rewards.push_back(std::move(reward));
}

void AdRewardManager::Show(IRewardAdListener& listener) {
	if (m_rewards.empty()) return;
	m_rewardListener = &listener;
	ShowFirstReady(m_rewards, [this](IReward& ad) { return ad.ShowReward(*this); });
}

void AdRewardManager::UpdateAdManager(float dt) {
	if (!m_rewardedTimer || m_rewardedTimer->UpdateTimer(dt)) return;
	m_rewardedTimer.reset();
	if (auto listener = std::exchange(m_rewardListener, nullptr)) listener->OnRewarded();
}

COMPONENT(AdRewardManager)

} // namespace Kestrane::Monetization
