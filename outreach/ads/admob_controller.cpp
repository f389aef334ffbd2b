#include "outreach/ads/admob_controller.h"
#include "engine/log.h"

namespace Kestrane::Monetization {

AdmobController::AdmobController(AdInterstitialManager& interstitialManager, AdRewardManager& rewardManager,
	BannerAdmobData banner, InterstitialAdmobData interstitial, RewardAdmobData reward, bool isHideBanner)
	: m_interstitialManager(&interstitialManager), m_rewardManager(&rewardManager),
	  m_bannerAdmobData(std::move(banner)), m_interstitialAdmobData(std::move(interstitial)),
	  m_rewardAdmobData(std::move(reward)), m_hideBanner(isHideBanner) {}

void AdmobController::SetSystemFunc(std::function<bool()> isInSceneMenu, std::function<bool()> shouldShowAds) {
	IsInSceneMenu = std::move(isInSceneMenu), ShouldShowAds = std::move(shouldShowAds);
}

void AdmobController::OnStart(bool isConsentNeeded, const AdmobTestConfig& testConfig) {
	if (!AdNetwork::Current()) return;
	if (isConsentNeeded) AskForConsent(testConfig);
	else InitAdmob();
}

std::function<void(const std::string&)> AdmobController::Then(void (AdmobController::*step)(const std::string&)) {
	AdNetwork::OnDone next = [self = Ref(this), step](const std::string& error) {
		if (self) (self->*step)(error);
	};
	return Answer(std::move(next));
}

// ---- Consent: without it there is no advertisement until the next start

void AdmobController::AskForConsent(const AdmobTestConfig& testConfig) {
	ConsentRequest request;
	if (testConfig.m_testOn) request.isTestedAsInEurope = true, request.testDevices = {testConfig.m_testDeviceID};
	AdNetwork::Current()->UpdateConsent(request, Then(&AdmobController::ShowConsentForm));
}

void AdmobController::ShowConsentForm(const std::string& error) {
	LogInfo("admob consent updated");
	if (!error.empty()) return LogError("admob consent error " + error);
	LogInfo("admob can if required form?");
	AdNetwork::Current()->ShowConsentFormIfRequired(Then(&AdmobController::StartAfterConsent));
}

void AdmobController::StartAfterConsent(const std::string& error) {
	if (!error.empty()) return LogError("admob form error " + error);
	LogInfo("admob check can request ads");
	if (!AdNetwork::Current()->CanRequestAds()) return;
	LogInfo("admob can req ad! start init admob");
	InitAdmob();
}

// ---- The network

void AdmobController::InitAdmob() {
	std::function<void()> next = [self = Ref(this)] {
		if (self) self->AddAds();
	};
	AdNetwork::Current()->Start(Answer(std::move(next)));
}

void AdmobController::AddAds() {
	LogInfo("admob init done");
	if (!m_hideBanner)
		m_banner = AdNetwork::Current()->LoadBanner(
			m_bannerAdmobData.Request(), AdNetwork::Bottom, Then(&AdmobController::OnBannerLoaded));
	if (m_rewardManager && m_rewardAdmobData.m_shouldLoad)
		m_rewardManager->Add(std::make_shared<AdMobReward>(m_rewardAdmobData));
	LogInfo("interstitial");
	if (!m_interstitialManager || !m_interstitialAdmobData.m_shouldLoad) return;
	LogInfo("interstitial add");
	m_interstitialManager->Add(std::make_shared<AdMobInterstitial>(m_interstitialAdmobData));
}

// ---- The strip

// The network goes on loading new ones: one that fails leaves the last one there.
void AdmobController::OnBannerLoaded(const std::string& error) {
	if (!error.empty()) {
		LogInfo("*****load admob banner  failed : " + error + " " + m_bannerAdmobData.m_unitIdAndroid);
		if (!BannerLoaded) m_banner = nullptr;
		return;
	}
	if (!ShouldShowAds()) {
		m_banner = nullptr;
		return;
	}
	BannerLoaded = true;
	if (IsInSceneMenu()) ShowBanner(false);
}

void AdmobController::ShowBanner(bool flag) {
	if (!BannerLoaded || !m_banner) return;
	m_banner->SetVisible(flag && ShouldShowAds());
	LogInfo(std::string("toggle admob banner ") + (flag ? "True" : "False"));
}

} // namespace Kestrane::Monetization
