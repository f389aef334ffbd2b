#include "outreach/promotion/banner_cross_promo.h"
#include "engine/classes.h"

namespace Kestrane::BannerCrossPromo {

void BannerCrossPromoManager::Authored(Fields& f) {
	PromoManager::Authored(f);
	f("m_onScreenTop", m_onScreenTop), f("m_scale", m_scale), f("m_bannerView", m_bannerView);
	f("m_changeBannerBasedOnInterval", m_changeBannerBasedOnInterval);
	f("m_bannerChangeInterval", m_bannerChangeInterval), f("m_hideIndexSceneBanner", m_hideIndexSceneBanner);
}

void BannerCrossPromoManager::StartSystem(KesEngine& engine) {
	if (!m_isActive) return;
	StartPromotion(engine, engine.GetSystem<GamePersisters>()->GetPersister<CrossPromo::BannerCrossPromoPersister>());
	m_isStarted = true;
	ResetBannerChangeTimer();
	m_bannerView->InitView(*this);
	ShowBanner(2);
	DownloadJson();
	if (m_onScreenTop) m_bannerView->OnTop();
	if (m_scale != 0) m_bannerView->SetScale(m_scale);
}

void BannerCrossPromoManager::UpdateSystem(float dt) {
	if (!IsActive()) return;
	m_bannerView->UpdateView(dt);
	if (!m_changeBannerTimer || m_changeBannerTimer->UpdateTimer(dt)) return;
	ResetBannerChangeTimer();
	m_bannerView->AddIndex();
	m_bannerView->RefreshIcon();
}

void BannerCrossPromoManager::ResetBannerChangeTimer() {
	if (m_changeBannerBasedOnInterval) m_changeBannerTimer.emplace(float(m_bannerChangeInterval));
}

bool BannerCrossPromoManager::ShowBanner(int delay) {
	if (!IsActive()) return false;
	bool isHidden = std::ranges::find(m_hideIndexSceneBanner, m_currentSceneIndex) != m_hideIndexSceneBanner.end();
	if (isHidden || StoredData().banners.empty()) return m_bannerView->Hide(), false;
	m_bannerView->Show(delay);
	return true;
}

void BannerCrossPromoManager::Hide() { m_bannerView->Hide(); }
bool BannerCrossPromoManager::IsShowing() const { return m_bannerView->IsShowing(); }

void BannerCrossPromoManager::OnSceneShown() {
	if (!ShowBanner(0) || m_changeBannerBasedOnInterval) return;
	m_bannerView->RefreshIcon();
	m_bannerView->AddIndex();
}

void BannerCrossPromoManager::OnNewList() {
	ResetBannerChangeTimer();
	m_bannerView->RefreshIcon();
	ShowBanner(0);
}

COMPONENT(BannerCrossPromoManager)

// ---- The strip

void BannerCrossPromoView::InitView(BannerCrossPromoManager& controller) {
	m_controller = &controller;
	Hide();
	RefreshIcon();
}

void BannerCrossPromoView::Show(int delay) {
	if (m_timer || IsShowing()) return;
	if (delay == 0) Object().SetActive(true);
	else m_timer.emplace(float(delay));
}

void BannerCrossPromoView::Hide() {
	m_timer.reset();
	Object().SetActive(false);
}

void BannerCrossPromoView::UpdateView(float dt) {
	if (!m_timer || m_timer->UpdateTimer(dt)) return;
	m_timer.reset();
	Object().SetActive(true);
}

void BannerCrossPromoView::AddIndex() {
	if (++m_indexImage >= int(m_controller->StoredData().banners.size())) m_indexImage = 0;
}

// Without its picture the last one stays.
void BannerCrossPromoView::RefreshIcon() {
	auto& banners = m_controller->StoredData().banners;
	if (banners.empty()) return;
	if (m_indexImage < 0 || m_indexImage >= int(banners.size())) m_indexImage = 0;
	auto& shown = banners[size_t(m_indexImage)];
	if (auto sprite = m_controller->LoadPicture(shown)) m_icon->SetSpriteAndUrl(sprite, shown.url);
}

void BannerCrossPromoView::OnTop() {
	auto* rect = Object().Get<RectTransform>();
	rect->SetAnchors({0, 1}, {1, 1});
	rect->SetAnchoredPosition({rect->AnchoredPosition().x, 0});
	m_icon->OnTop();
}

COMPONENT(BannerCrossPromoView)

// ---- The game in it

void BannerCrossPromoIcon::OnPress() {
	if (!m_url.empty()) KesEngine::OpenURLiOS(m_url);
}

void BannerCrossPromoIcon::OnTop() {
	auto* rect = Object().Get<RectTransform>();
	rect->SetPivot({0.5f, 1});
	rect->SetAnchoredPosition({rect->AnchoredPosition().x, 0});
}

COMPONENT(BannerCrossPromoIcon)

} // namespace Kestrane::BannerCrossPromo
