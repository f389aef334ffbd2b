#include "outreach/promotion/cross_promo_icon.h"
#include "engine/classes.h"
#include "engine/random.h"

namespace Kestrane::CrossPromo {

void CrossPromoIcon::InitCrossPromoIcon(ICrossPromoView& controller, float scaleSize, bool) {
	m_controller = &controller;
	m_rect = Object().Get<RectTransform>();
	m_scaleSize = scaleSize;
	Object().SetLocalScale({scaleSize, scaleSize, 1});
}

bool CrossPromoIcon::SetSpriteAndUrl(const IconData& icon) {
	SpritePtr sprite = m_controller->GetCrossPromoManager().LoadPicture(icon);
	Object().SetActive(sprite != nullptr);
	if (!sprite) return false;
	m_image->sprite = sprite;
	m_url = icon.url;
	return true;
}

void CrossPromoIcon::OpenURL() {
	if (m_url.empty()) return m_controller->OnIconPress();
	auto& gate = *m_controller->GetCrossPromoManager().Gateway();
	gate.ChangeConfirmValidAgeAction([this] {
		KesEngine::OpenURLiOS(m_url);
		m_controller->OnIconPress();
	});
	gate.OpenParentalGateway();
}

COMPONENT(PopupIcon)

// ---- In the bar

void BannerIcon::InitCrossPromoIcon(ICrossPromoView& controller, float scaleSize, bool hideAdText) {
	CrossPromoIcon::InitCrossPromoIcon(controller, scaleSize, hideAdText);
	m_moveTween.Add(m_placeHolder->Object(), true);
	if (!hideAdText || !m_adText) return;
	Text& word = *m_adText->Child(0).Get<Text>();
	word.text = "New!", word.size = 13; // as wide as the badge allows
	m_adText->Get<RectTransform>()->SetSizeDelta({40, 30});
}

void BannerIcon::StartDelayAnimation() {
	if (!m_timer) m_timer.emplace(float(RandomInt(1, 7)));
}

void BannerIcon::UpdateIcon(float dt) {
	m_moveTween.Update(dt);
	if (!m_timer || m_timer->UpdateTimer(dt)) return;
	m_timer.reset();
	StartAnimation();
}

void BannerIcon::StartAnimation() {
	m_moveTween.PlayExistingTween({RandomInt(0, 2) ? "tw_shake1" : "tw_shake2"}, [this] {
		if (m_controller->IsVisible()) StartDelayAnimation();
	});
}

COMPONENT(BannerIcon)

} // namespace Kestrane::CrossPromo
