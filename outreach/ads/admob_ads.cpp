#include "outreach/ads/admob_ads.h"
#include "engine/log.h"

namespace Kestrane::Monetization {

AdMobFullScreen::AdMobFullScreen(AdNetwork::Kind kind, const InterstitialAdmobData& data)
	: m_kind(kind), m_request(data.Request()), m_order(data.m_showOrder) {
	ReloadAd();
}

void AdMobFullScreen::ReloadAd() {
	m_ad = nullptr;
	auto* network = AdNetwork::Current();
	if (!network) return;
	AdNetwork::OnLoaded keep = [self = Ref(this)](auto ad, auto& error) {
		if (self) self->Keep(std::move(ad), error);
	};
	network->Load(m_kind, m_request, Answer(std::move(keep)));
}

void AdMobFullScreen::Keep(std::shared_ptr<FullScreenAd> ad, const std::string& error) {
	bool isReward = m_kind == AdNetwork::Rewarded;
	if (!ad || !error.empty()) {
		if (isReward) LogInfo("Rewarded ad failed to load an ad with error : " + error);
		else LogError("interstitial ad failed to load an ad with error : " + error);
		return;
	}
	LogInfo((isReward ? "Rewarded ad loaded with response : " : "Interstitial ad loaded with response : ") +
		ad->ResponseInfo());
	m_ad = std::move(ad);
}

bool AdMobFullScreen::TryShow(const std::function<void()>& onRewarded) {
	if (!m_ad || !m_ad->CanShow()) return ReloadAd(), false;
	std::function<void()> reload = [self = Ref(this)] {
		if (self) self->ReloadAd();
	};
	m_ad->Show(Answer(onRewarded), Answer(std::move(reload)));
	return true;
}

bool AdMobInterstitial::ShowInterstitial() {
	LogInfo("****** try show admob interstitial ads : " + m_request.unitId);
	if (!TryShow([] {})) return false;
	LogInfo("show admob ads");
	return true;
}

bool AdMobReward::ShowReward(IRewardAdListener& listener) {
	m_listener = &listener;
	return TryShow([self = Ref(this)] {
		if (self && self->m_listener) self->m_listener->OnRewarded();
	});
}

AdRequest BannerAdmobData::Request() const {
	static const char* const blanks = " \t\r\n";
	size_t from = m_unitIdAndroid.find_first_not_of(blanks);
	if (from == std::string::npos) return {"", m_setTagChild};
	return {m_unitIdAndroid.substr(from, m_unitIdAndroid.find_last_not_of(blanks) + 1 - from), m_setTagChild};
}

AdMobBanner::AdMobBanner(const BannerAdmobData& data) {
	if (!AdNetwork::Current()) return;
	std::function<void()> load = [self = Ref(this), request = data.Request()] {
		if (self) self->m_banner = AdNetwork::Current()->LoadBanner(request, AdNetwork::Top, [](auto&) {});
	};
	AdNetwork::Current()->Start(Answer(std::move(load)));
}

} // namespace Kestrane::Monetization
