#include "outreach/promotion/cross_promo_banner.h"
#include "engine/classes.h"

namespace Kestrane::CrossPromo {

void CrossPromoBanner::Authored(Fields& f) {
	f("m_position", m_position), f("m_icons", m_icons), f("m_scaleSize", m_scaleSize), f("m_offset", m_offset);
}

void CrossPromoBanner::InitView(CrossPromoManager& manager, bool hideAdText) {
	m_manager = &manager;
	m_rectTransform = Object().Get<RectTransform>();
	if (m_scaleSize == 0) m_scaleSize = 1;
	PutAtEdge();
	for (auto& icon : m_icons) icon->InitCrossPromoIcon(*this, m_scaleSize, hideAdText);
	Hide();
	m_tweenShow = CTweenMove("show", Object(), m_showPos, 0.3f, Easing::OutQuad, TargetType::RectTransform);
	m_tweens.Add(m_tweenShow);
	RefreshIcons();
}

void CrossPromoBanner::PutAtEdge() {
	m_showPos = m_rectTransform->AnchoredPosition();
	bool isFar = m_position == Position::top || m_position == Position::right; // from the lower left corner
	float edge = isFar, out = isFar ? m_viewThick : -m_viewThick;
	Vector2 size = m_rectTransform->SizeDelta();
	if (IsUpright()) {
		m_rectTransform->SetAnchors({edge, 0}, {edge, 1});
		m_rectTransform->SetPivot({edge, 0.5f});
		m_rectTransform->SetSizeDelta({m_viewThick, 0});
		m_hidePos = m_showPos + Vector2{out, 0};
	} else {
		m_rectTransform->SetAnchors({0, edge}, {1, edge});
		m_rectTransform->SetPivot({0.5f, edge});
		m_rectTransform->SetSizeDelta({size.x, m_viewThick});
		m_hidePos = m_showPos + Vector2{0, out};
	}
}

// ---- Coming and going

void CrossPromoBanner::Appear() {
	CrossPromoView::Appear();
	RepositionIcons(); // the screen may have another shape by now
	for (auto& icon : m_icons) icon->StartDelayAnimation();
}

void CrossPromoBanner::Hide() {
	CrossPromoView::Hide();
	m_rectTransform->SetAnchoredPosition(m_hidePos);
}

void CrossPromoBanner::UpdateView(float dt) {
	CrossPromoView::UpdateView(dt);
	for (auto& icon : m_icons) icon->UpdateIcon(dt);
}

// ---- What is in it

void CrossPromoBanner::RefreshIcons() {
	auto& banners = m_manager->StoredData().banners;
	for (size_t i = 0; i < m_icons.size(); i++) {
		if (i < banners.size()) m_icons[i]->SetSpriteAndUrl(banners[i]);
		else m_icons[i]->Object().SetActive(false);
	}
	RepositionIcons();
}

// Spreads them evenly. More games than there are icons leave these where they are.
void CrossPromoBanner::RepositionIcons() {
	size_t count = m_manager->StoredData().banners.size();
	if (count == 0 || count > m_icons.size()) return;
	Vector2 bar = m_rectTransform->Size(), icon = m_icons[0]->ScaledSize();
	if (IsUpright()) std::swap(bar.x, bar.y), std::swap(icon.x, icon.y);
	float across = icon.y / 2 + m_offset * m_scaleSize - m_viewThick / 2; // from the bar's middle, to its outer edge
	if (m_position == Position::top || m_position == Position::right) across = -across;
	float gap = (bar.x - icon.x * float(count)) / float(count + 1);
	float along = icon.x / 2 + gap - bar.x / 2;
	for (size_t i = 0; i < count; i++, along += icon.x + gap)
		m_icons[i]->Object().Get<RectTransform>()->SetAnchoredPosition(
			IsUpright() ? Vector2{across, along} : Vector2{along, across});
}

COMPONENT(CrossPromoBanner)

} // namespace Kestrane::CrossPromo
