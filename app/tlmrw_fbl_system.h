#pragma once

#include "framework/bgm_manager.h"
#include "framework/sfx_manager.h"
#include "outreach/ads/admob_controller.h"
#include "outreach/fbl_system.h"
#include "outreach/promotion/banner_cross_promo.h"
#include "outreach/promotion/cross_promo_manager.h"
#include "outreach/rate_game_manager.h"

namespace Kestrane::Fablion {
class FblPersister;
}

namespace Tollmarrow::Fablion {

// The app's own service: the saved volumes, the music of each scene, the save when the app is put away, and when which
// offer to parents has its turn.
class TlmrwFblSystem : public Kestrane::Fablion::FblSystem {
public:
	void Authored(Fields& f) override;
	void StartSystem(Kestrane::KesEngine& engine) override;
	void UpdateSystem(float dt) override;
	void OnSceneTransition(int from, int to) override;
	void OnChangeScene(int index) override;
	void StartInterstititalTimer(); // from the first location on there may be advertisements

	bool ShouldShowAds() const { return m_adsEnabled; }

	// What is set here holds for the next start, too.
	bool IsSoundOn() const;
	void SetIsSoundOn(bool isOn);
	bool IsBGMOn() const;
	void SetIsBGMOn(bool isOn);

	const std::string& MoreGameLink() const { return IsAmazon ? MoreAmazon : MoreAndroid1; } // empty: none
	bool BannerCrossPromoIsActive() const { return m_bannerCrossPromo && m_bannerCrossPromo->IsActive(); }

private:
	static void SaveLocation();
	void SaveNowAndThen();
	void StartAds(Kestrane::KesEngine& engine);
	bool AskForStars();
	void CheckAdsTimer(int sceneIndex);

	bool m_adsEnabled = false;
	int m_interstitialAdsCountdownSeconds = 90;
	std::vector<std::string> m_showInterstitialScenePrefix,
		m_showInterstitialScenePrefixGoogleplay;    // empty: all scenes
	std::string MoreAndroid1, MoreAmazon, MoreIOS1; // pages with our other games
	Kestrane::Monetization::BannerAdmobData m_bannerAdmob;
	Kestrane::Monetization::InterstitialAdmobData m_interstitialAdmob;
	Kestrane::Monetization::RewardAdmobData m_rewardAdmob;
	bool m_hideBanner = false; // no advertisements along the lower edge

	int64_t m_lastSave = 0;   // UtcSeconds
	bool m_isTouched = false; // since then
	double m_lastTouch = 0;   // GameTime
	int m_currentSceneIndex = 0;
	bool m_allowedTimerCheck = false;
	std::optional<Kestrane::Timer> m_interstitialTimer; // until the next advertisement may come

	Ref<Kestrane::BgmManager> m_bgmManager;
	Ref<Kestrane::SfxManager> m_sfxManager;
	Ref<Kestrane::Fablion::FblPersister> m_fblPersister;
	Ref<Kestrane::Monetization::AdInterstitialManager> m_interstitialManager;
	std::unique_ptr<Kestrane::Monetization::AdmobController> m_admobController;
	Ref<Kestrane::RateGameSystem::RateGameManager> m_rategameManager;
	Ref<Kestrane::BannerCrossPromo::BannerCrossPromoManager> m_bannerCrossPromo;
	Ref<Kestrane::CrossPromo::CrossPromoManager> m_crossPromo;
};

} // namespace Tollmarrow::Fablion
