#include "outreach/promotion/cross_promo_view.h"

namespace Kestrane::CrossPromo {

void CrossPromoView::Show(int delay) {
	if (m_timer) return;
	if (delay == 0) Appear();
	else m_timer.emplace(float(delay));
}

void CrossPromoView::Appear() {
	Object().SetActive(true);
	m_tweens.PlayOnly({m_tweenShow});
}

void CrossPromoView::Hide() {
	m_timer.reset();
	m_tweens.Stop();
	Object().SetActive(false);
}

void CrossPromoView::UpdateView(float dt) {
	if (m_timer && !m_timer->UpdateTimer(dt)) {
		m_timer.reset();
		Appear();
	}
	m_tweens.Update(dt);
}

} // namespace Kestrane::CrossPromo
