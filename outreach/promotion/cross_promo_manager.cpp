#include "outreach/promotion/cross_promo_manager.h"
#include "engine/classes.h"
#include "outreach/promotion/cross_promo_banner.h"
#include "outreach/promotion/cross_promo_popup.h"

namespace Kestrane::CrossPromo {

void CrossPromoManager::Authored(Fields& f) {
	PromoManager::Authored(f);
	f("m_banner", m_banner), f("m_popup", m_popup), f("m_parentalGateway", m_parentalGateway);
	f("m_indexSceneBanner", m_indexSceneBanner), f("m_indexScenePopup", m_indexScenePopup);
}

void CrossPromoManager::StartSystem(KesEngine& engine) {
	if (!m_isActive) return;
	StartPromotion(engine, engine.GetSystem<GamePersisters>()->GetPersister<CrossPromoPersister>());
	for (auto* scenes : {&m_indexSceneBanner, &m_indexScenePopup})
		if (scenes->empty()) scenes->push_back(0);
	m_parentalGateway->InitParentalGateway(engine);
	m_banner->InitView(*this, m_isAmazon);
	ShowBanner(2);
	m_popup->InitView(*this, m_isAmazon);
	DownloadJson();
}

void CrossPromoManager::UpdateSystem(float dt) {
	if (!m_isActive) return;
	m_parentalGateway->UpdateParentalGateway(dt);
	m_banner->UpdateView(dt);
	m_popup->UpdateView(dt);
}

static bool Has(const std::vector<int>& scenes, int index) { return std::ranges::find(scenes, index) != scenes.end(); }

void CrossPromoManager::ShowBanner(int delay) {
	if (!m_isActive) return;
	if (Has(m_indexSceneBanner, m_currentSceneIndex) && !StoredData().banners.empty()) m_banner->Show(delay);
	else m_banner->Hide();
}

void CrossPromoManager::ShowPopup(int delay, bool isAnyScene) {
	if (!m_isActive || !m_isSystemAdsOn || StoredData().popups.empty()) return;
	if (isAnyScene || Has(m_indexScenePopup, m_currentSceneIndex)) m_popup->Show(delay);
}

void CrossPromoManager::HidePopup() {
	if (m_isActive) m_popup->Hide();
}

void CrossPromoManager::OnNewList() {
	m_banner->RefreshIcons();
	m_popup->RefreshIcon();
	ShowBanner(0);
}

COMPONENT(CrossPromoManager)

} // namespace Kestrane::CrossPromo
