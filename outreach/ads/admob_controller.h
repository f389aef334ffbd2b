#pragma once

#include "outreach/ads/admob_ads.h"

namespace Kestrane::Monetization {

// Asks for consent, starts the network, shows the strip along the lower edge and fetches the first advertisements.
class AdmobController : public Referable {
public:
	AdmobController(AdInterstitialManager& interstitialManager, AdRewardManager& rewardManager, BannerAdmobData banner,
		InterstitialAdmobData interstitial, RewardAdmobData reward, bool isHideBanner);
	void SetSystemFunc(std::function<bool()> isInSceneMenu, std::function<bool()> shouldShowAds);
	void OnStart(bool isConsentNeeded, const AdmobTestConfig& testConfig);
	void ShowBanner(bool flag);
	bool BannerLoaded = false; // while advertisements were wanted

private:
	void AskForConsent(const AdmobTestConfig& testConfig);
	void ShowConsentForm(const std::string& error);
	void StartAfterConsent(const std::string& error);
	void InitAdmob();
	void AddAds();
	void OnBannerLoaded(const std::string& error);
	std::function<void(const std::string&)> Then(void (AdmobController::*step)(const std::string& error));

	Ref<AdInterstitialManager> m_interstitialManager;
	Ref<AdRewardManager> m_rewardManager;
	BannerAdmobData m_bannerAdmobData;
	InterstitialAdmobData m_interstitialAdmobData;
	RewardAdmobData m_rewardAdmobData;
	bool m_hideBanner;
	std::function<bool()> IsInSceneMenu, ShouldShowAds;
	std::unique_ptr<BannerAd> m_banner;
};

} // namespace Kestrane::Monetization
