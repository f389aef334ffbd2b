#pragma once

#include "outreach/ads/ad_interstitial_manager.h"
#include "outreach/ads/ad_network.h"
#include "outreach/ads/ad_reward_manager.h"

namespace Kestrane::Monetization {

// How one kind of full-screen advertisement is set up.
struct InterstitialAdmobData {
	std::string m_unitIdAndroid, m_unitIdIOS; // the second one is for a game made for iOS
	int m_showOrder = 0;
	bool m_shouldLoad = false; // else this kind never comes
	bool m_setTagChild = true; // only what is fit for children

	AdRequest Request() const { return {m_unitIdAndroid, m_setTagChild}; }
	void List(Fields& f) {
		f("m_unitIdAndroid", m_unitIdAndroid), f("m_unitIdIOS", m_unitIdIOS), f("m_showOrder", m_showOrder);
		f("m_shouldLoad", m_shouldLoad), f("m_setTagChild", m_setTagChild);
	}
};
using RewardAdmobData = InterstitialAdmobData;

struct BannerAdmobData {
	std::string m_unitIdAndroid, m_unitIdIOS;
	bool m_setTagChild = true;

	AdRequest Request() const; // without the blanks around the name
	void List(Fields& f) {
		f("m_unitIdAndroid", m_unitIdAndroid), f("m_unitIdIOS", m_unitIdIOS), f("m_setTagChild", m_setTagChild);
	}
};

// Fetches an advertisement ahead, and the next one when that was closed.
class AdMobFullScreen : public Referable {
public:
	AdMobFullScreen(AdNetwork::Kind kind, const InterstitialAdmobData& data);
	void ReloadAd();

protected:
	bool TryShow(const std::function<void()>& onRewarded);

	AdNetwork::Kind m_kind;
	AdRequest m_request;
	int m_order;

private:
	void Keep(std::shared_ptr<FullScreenAd> ad, const std::string& error);
	std::shared_ptr<FullScreenAd> m_ad;
};

class AdMobInterstitial : public AdMobFullScreen, public IInterstitial {
public:
	explicit AdMobInterstitial(const InterstitialAdmobData& data) : AdMobFullScreen(AdNetwork::Interstitial, data) {}
	int Order() const override { return m_order; }
	bool ShowInterstitial() override;
};

class AdMobReward : public AdMobFullScreen, public IReward {
public:
	explicit AdMobReward(const RewardAdmobData& data) : AdMobFullScreen(AdNetwork::Rewarded, data) {}
	int Order() const override { return m_order; }
	bool ShowReward(IRewardAdListener& listener) override;

private:
	Ref<IRewardAdListener> m_listener;
};

class IBanner {
public:
	virtual ~IBanner() = default;
};

// A strip along the upper edge, for whoever wants one there.
class AdMobBanner : public IBanner, public Referable {
public:
	explicit AdMobBanner(const BannerAdmobData& data);

private:
	std::unique_ptr<BannerAd> m_banner;
};

} // namespace Kestrane::Monetization
