#include "outreach/ads/video_ads.h"
#include "engine/log.h"

namespace Kestrane::Monetization {

void VideoAdsAudienceData::Init(VideoNetwork& network, bool isAmazon) const {
	if (isAmazon || m_audienceTarget == VideoAdsAudienceTarget::NonFamily) return;
	network.SetMetaData("privacy", "mode", m_audienceTarget == VideoAdsAudienceTarget::Mixed ? "mixed" : "app");
	network.SetMetaData("user", "nonbehavioral", "true");
}

VideoAd::VideoAd(VideoNetwork& network, const VideoAdsData& data, std::string placement)
	: m_order(data.m_showOrder), m_network(network), m_placement(std::move(placement)) {
	if (network.IsInitialized()) return;
	AdNetwork::OnDone load = [self = Ref(this)](const std::string& error) {
		if (!error.empty()) LogInfo("video ads don't start: " + error);
		else if (self) self->LoadAd();
	};
	network.Initialize(data.GameId(), false, Answer(std::move(load)));
}

void VideoAd::LoadAd() {
	if (m_isReady) return;
	AdNetwork::OnDone keep = [self = Ref(this)](const std::string& error) {
		if (!error.empty()) LogInfo("no video ad: " + error);
		else if (self) self->m_isReady = true;
	};
	m_network.Load(m_placement, Answer(std::move(keep)));
}

bool VideoAd::TryShow() {
	if (!m_isReady) return LoadAd(), false;
	VideoNetwork::OnShow onShow = [self = Ref(this)](VideoNetwork::ShowState state, const std::string& error) {
		if (self) self->OnShow(state, error);
	};
	m_network.Show(m_placement, Answer(std::move(onShow)));
	return true;
}

void VideoAd::OnShow(VideoNetwork::ShowState state, const std::string& error) {
	if (state == VideoNetwork::Completed) return OnCompleted();
	if (state == VideoNetwork::Skipped) return;
	if (state == VideoNetwork::Failed) LogInfo("video ad " + m_placement + " isn't shown: " + error);
	m_isReady = false;
	LoadAd();
}

} // namespace Kestrane::Monetization
