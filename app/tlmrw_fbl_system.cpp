#include "app/tlmrw_fbl_system.h"
#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/world.h"
#include "framework/game_persisters.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/persister.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane;

void TlmrwFblSystem::Authored(Fields& f) {
	FblSystem::Authored(f);
	f("m_adsEnabled", m_adsEnabled), f("m_interstitialAdsCountdownSeconds", m_interstitialAdsCountdownSeconds);
	f("m_showInterstitialScenePrefix", m_showInterstitialScenePrefix);
	f("m_showInterstitialScenePrefixGoogleplay", m_showInterstitialScenePrefixGoogleplay);
	f("m_bannerAdmob", m_bannerAdmob), f("m_interstitialAdmob", m_interstitialAdmob);
	f("m_rewardAdmob", m_rewardAdmob), f("m_hideBanner", m_hideBanner);
	f("MoreAndroid1", MoreAndroid1), f("MoreAmazon", MoreAmazon), f("MoreIOS1", MoreIOS1);
}

void TlmrwFblSystem::StartSystem(KesEngine& engine) {
	FblSystem::StartSystem(engine);
	m_rategameManager = engine.GetSystem<RateGameSystem::RateGameManager>();
	m_bannerCrossPromo = engine.GetSystem<BannerCrossPromo::BannerCrossPromoManager>();
	if (m_bannerCrossPromo) m_bannerCrossPromo->SetAdsStatus(ShouldShowAds());
	m_crossPromo = engine.GetSystem<CrossPromo::CrossPromoManager>();
	if (m_crossPromo) m_crossPromo->SetAdsStatus(ShouldShowAds());
	if (ShouldShowAds()) StartAds(engine);

	World::Current().onPutAway.push_back(SaveLocation);
	auto* persisters = engine.GetSystem<GamePersisters>();
	m_fblPersister = persisters ? persisters->GetPersister<Kestrane::Fablion::FblPersister>() : nullptr;
	auto* audio = engine.GetSystem<AudioSystem>();
	m_bgmManager = audio ? audio->GetManager<BgmManager>() : nullptr;
	m_sfxManager = audio ? audio->GetManager<SfxManager>() : nullptr;
	if (!m_fblPersister) return;
	if (m_bgmManager) m_bgmManager->SetVolume(m_fblPersister->BGMVolume());
	if (m_sfxManager) m_sfxManager->SetVolume(m_fblPersister->SoundVolume());
}

void TlmrwFblSystem::OnChangeScene(int index) {
	m_currentSceneIndex = index;
	m_isTouched = false, m_lastSave = UtcSeconds();
	bool wasAsked = AskForStars();
	if (m_bgmManager) m_bgmManager->ChangeBGM(index, m_fblPersister ? m_fblPersister->GameSceneName : "");
	if (!wasAsked) CheckAdsTimer(index);
}

// ---- Offers to parents

void TlmrwFblSystem::StartAds(KesEngine& engine) {
	auto* ads = engine.GetSystem<Monetization::AdSystem>();
	if (!ads) return;
	m_interstitialManager = ads->GetManager<Monetization::AdInterstitialManager>();
	auto* rewardManager = ads->GetManager<Monetization::AdRewardManager>();
	if (!m_interstitialManager || !rewardManager || m_interstitialManager->HasInitialized) return;
	m_interstitialManager->Init(0);
	m_admobController = std::make_unique<Monetization::AdmobController>(
		*m_interstitialManager, *rewardManager, m_bannerAdmob, m_interstitialAdmob, m_rewardAdmob, m_hideBanner);
	m_admobController->SetSystemFunc([this] { return m_currentSceneIndex == 0; }, [this] { return ShouldShowAds(); });
	m_admobController->OnStart(m_admobGDPRActive, ads->m_admobTestConfig);
}

void TlmrwFblSystem::OnSceneTransition(int, int) {
	if (BannerCrossPromoIsActive()) m_bannerCrossPromo->Hide();
	if (m_crossPromo) m_crossPromo->HidePopup();
}

bool TlmrwFblSystem::AskForStars() {
	if (!m_rategameManager || !m_rategameManager->ChecksOnChangeScene()) return false;
	bool isTime = m_rategameManager->IsExceedCounter();
	if (isTime) m_rategameManager->Show(false);
	else if (!m_rategameManager->IsStopShowRate()) m_rategameManager->AddCount();
	return isTime;
}

void TlmrwFblSystem::StartInterstititalTimer() {
	if (!m_interstitialManager || m_allowedTimerCheck) return;
	LogInfo("TIMER START");
	m_allowedTimerCheck = true;
}

void TlmrwFblSystem::UpdateSystem(float dt) {
	if (m_interstitialTimer && !m_interstitialTimer->UpdateTimer(dt)) {
		m_interstitialTimer.reset();
		LogInfo("Timer Null");
	}
	SaveNowAndThen();
}

void TlmrwFblSystem::CheckAdsTimer(int sceneIndex) {
	if (!m_adsEnabled || !m_interstitialManager || !m_allowedTimerCheck || m_interstitialTimer) return;
	auto& scenes = IsAmazon ? m_showInterstitialScenePrefix : m_showInterstitialScenePrefixGoogleplay;
	std::string scene = World::Current().SceneName(sceneIndex);
	if (!scenes.empty() && std::ranges::find(scenes, scene) == scenes.end()) return;
	m_interstitialManager->Show([this] { m_interstitialTimer.emplace(float(m_interstitialAdsCountdownSeconds)); });
}

// ---- What was played, and what is heard

// While a transition runs that save was just made.
void TlmrwFblSystem::SaveLocation() {
	auto* transitions = KesEngine::Instance()->GetSystem<SceneTransition::SceneTransitionManager>();
	auto* location = World::Current().Top().GetBelow<Kestrane::Fablion::FblGameController>();
	if (location && !(transitions && transitions->IsRunning())) {
		location->FinishMotion();
		location->Save();
	} else if (auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>()) {
		persisters->Serializer().SaveTogether([] {}); // perhaps the disk didn't take all of it then
	}
}

// An empty battery, or a browser that runs out of memory, ends the game without a word. On a slow tablet the game's own
// time lags behind; and somebody may set the clock back.
void TlmrwFblSystem::SaveNowAndThen() {
	constexpr int64_t often = 60, atMost = 120;
	constexpr double rest = 2; // what was just let go still falls
	int64_t now = UtcSeconds();
	bool isTouched = World::Current().touches.Current().has_value();
	if (isTouched) m_isTouched = true, m_lastTouch = GameTime();
	bool isAtRest = GameTime() - m_lastTouch >= rest;
	if (isTouched || !m_isTouched || std::abs(now - m_lastSave) < (isAtRest ? often : atMost)) return;
	m_isTouched = false, m_lastSave = now;
	auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>();
	if (persisters) persisters->Serializer().SaveWhilePlaying(SaveLocation);
}

bool TlmrwFblSystem::IsSoundOn() const { return m_sfxManager && m_sfxManager->Volume() > 0; }
bool TlmrwFblSystem::IsBGMOn() const { return m_bgmManager && m_bgmManager->Volume() > 0; }
void TlmrwFblSystem::SetIsSoundOn(bool isOn) {
	if (m_sfxManager) m_sfxManager->SetVolume(isOn);
	if (m_fblPersister) m_fblPersister->SetSoundVolume(isOn), m_fblPersister->Save();
}
void TlmrwFblSystem::SetIsBGMOn(bool isOn) {
	if (m_bgmManager) m_bgmManager->SetVolume(isOn);
	if (m_fblPersister) m_fblPersister->SetBGMVolume(isOn), m_fblPersister->Save();
}

COMPONENT(TlmrwFblSystem)

} // namespace Tollmarrow::Fablion
