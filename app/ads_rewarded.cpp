#include "app/tlmrw_fbl_system.h"
#include "engine/classes.h"
#include "outreach/ads/ad_reward_manager.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

struct AdsRewardedEv : BaseReceiverEv {
	BaseSenderEv m_onRewardedEv;
	void List(Fields& f) { BaseReceiverEv::List(f), f("m_onRewardedEv", m_onRewardedEv); }
};

// Something that opens after an advertisement was watched. Without advertisements it is open from the start.
class FblAdsRewarded : public FblComponentActive, public Monetization::IRewardAdListener {
public:
	std::vector<AdsRewardedEv> m_shouldWatchEvs; // the first that matches counts

	void Authored(Fields& f) override { f("m_shouldWatchEvs", m_shouldWatchEvs); }

	void InitComponent() override {
		auto* ads = Engine()->GetSystem<Monetization::AdSystem>();
		m_rewardManager = ads ? ads->GetManager<Monetization::AdRewardManager>() : nullptr;
	}

	void OnStartGame() override {
		auto* app = Engine()->GetSystem<Tollmarrow::Fablion::TlmrwFblSystem>();
		if (app && app->ShouldShowAds()) return;
		for (auto& watched : m_shouldWatchEvs) BroadcastEvent(watched.m_onRewardedEv);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		auto* watched = IsActive() ? FirstMatch(m_shouldWatchEvs, ev, scope) : nullptr;
		if (!watched) return false;
		m_onRewardedEv = watched->m_onRewardedEv;
		if (m_rewardManager) m_rewardManager->Show(*this);
		return true;
	}

	void OnRewarded() override { BroadcastEvent(m_onRewardedEv); }

private:
	Ref<Monetization::AdRewardManager> m_rewardManager;
	BaseSenderEv m_onRewardedEv;
};
COMPONENT(FblAdsRewarded)

} // namespace Kestrane::Fablion
