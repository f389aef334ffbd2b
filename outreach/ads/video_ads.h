#pragma once

// A second network, which shows films. The game itself uses the first one alone: who wants this one, too, adds its
// advertisements to the managers.

#include "outreach/ads/ad_interstitial_manager.h"
#include "outreach/ads/ad_network.h"
#include "outreach/ads/ad_reward_manager.h"

namespace Kestrane::Monetization {

class VideoNetwork {
public:
	enum ShowState { Failed, Started, Skipped, Completed };
	using OnShow = std::function<void(ShowState state, const std::string& error)>;

	virtual ~VideoNetwork() = default;
	virtual bool IsInitialized() const = 0;
	virtual void Initialize(const std::string& gameId, bool isTest, AdNetwork::OnDone done) = 0;
	virtual void Load(const std::string& placement, AdNetwork::OnDone done) = 0;
	virtual void Show(const std::string& placement, OnShow onShow) = 0;
	virtual void SetMetaData(const std::string& entry, const std::string& key, const std::string& value) = 0;
};

struct VideoAdsData {
	std::string m_gameIdAndroid, m_gameIdIOS;
	int m_showOrder = 0;
	bool m_shouldLoad = false;

	const std::string& GameId() const { return m_gameIdAndroid; }
	void List(Fields& f) {
		f("m_gameIdAndroid", m_gameIdAndroid), f("m_gameIdIOS", m_gameIdIOS);
		f("m_showOrder", m_showOrder), f("m_shouldLoad", m_shouldLoad);
	}
};

enum class VideoAdsAudienceTarget { Family, Mixed, NonFamily };

// Tells the network who watches. Amazon's store has a rule of its own.
struct VideoAdsAudienceData {
	VideoAdsAudienceTarget m_audienceTarget = VideoAdsAudienceTarget::Family;

	void Init(VideoNetwork& network, bool isAmazon) const;
	void List(Fields& f) { f("m_audienceTarget", m_audienceTarget); }
};

// One kind of film, fetched ahead.
class VideoAd : public Referable {
public:
	VideoAd(VideoNetwork& network, const VideoAdsData& data, std::string placement);
	void LoadAd();

protected:
	bool TryShow(); // false: it isn't there yet
	virtual void OnCompleted() {}
	int m_order;

private:
	void OnShow(VideoNetwork::ShowState state, const std::string& error);
	VideoNetwork& m_network;
	std::string m_placement;
	bool m_isReady = false;
};

class VideoAdsInterstitial : public VideoAd, public IInterstitial {
public:
	VideoAdsInterstitial(VideoNetwork& network, const VideoAdsData& data) : VideoAd(network, data, "video") {}
	int Order() const override { return m_order; }
	bool ShowInterstitial() override { return TryShow(); }
};

class VideoAdsReward : public VideoAd, public IReward {
public:
	VideoAdsReward(VideoNetwork& network, const VideoAdsData& data) : VideoAd(network, data, "rewardedVideo") {}
	int Order() const override { return m_order; }
	bool ShowReward(IRewardAdListener& listener) override { return m_listener = &listener, TryShow(); }

private:
	void OnCompleted() override {
		if (auto listener = std::exchange(m_listener, nullptr)) listener->OnRewarded();
	}
	Ref<IRewardAdListener> m_listener;
};

} // namespace Kestrane::Monetization
