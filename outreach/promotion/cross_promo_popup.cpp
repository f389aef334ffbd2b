#include "outreach/promotion/cross_promo_popup.h"
#include "engine/classes.h"

namespace Kestrane::CrossPromo {

void CrossPromoPopup::Authored(Fields& f) {
	f("m_icon", m_icon), f("m_closeButton", m_closeButton), f("m_scaleSize", m_scaleSize);
}

void CrossPromoPopup::InitView(CrossPromoManager& manager, bool hideAdText) {
	m_manager = &manager;
	m_canvasGroup = Object().Get<CanvasGroup>();
	if (m_scaleSize == 0) m_scaleSize = 1;
	m_icon->InitCrossPromoIcon(*this, m_scaleSize, hideAdText);
	PutCloseButton();
	Hide();
	m_tweenShow = CTweenFade(Object(), 1, 0.2f, TargetType::CanvasGroup, false);
	m_tweens.Add(m_tweenShow);
	RefreshIcon();
}

// At the icon's upper left corner.
void CrossPromoPopup::PutCloseButton() {
	Vector2 icon = m_icon->ScaledSize();
	m_closeButton->Object().SetLocalScale({m_scaleSize, m_scaleSize, 1});
	m_closeButton->SetAnchoredPosition({5 * m_scaleSize - icon.x / 2, icon.y / 2 - 5 * m_scaleSize});
}

// ---- Coming and going

void CrossPromoPopup::Appear() {
	if (!IsVisible()) CrossPromoView::Appear();
}

void CrossPromoPopup::Hide() {
	CrossPromoView::Hide();
	m_canvasGroup->alpha = 0;
}

void CrossPromoPopup::OnClose() {
	Hide();
	m_indexPopup++;
	RefreshIcon();
}

void CrossPromoPopup::RefreshIcon() {
	auto& popups = m_manager->StoredData().popups;
	if (popups.empty()) return;
	if (m_indexPopup >= popups.size()) m_indexPopup = 0;
	m_icon->SetSpriteAndUrl(popups[m_indexPopup]);
}

COMPONENT(CrossPromoPopup)

} // namespace Kestrane::CrossPromo
