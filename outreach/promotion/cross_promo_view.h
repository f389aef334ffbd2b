#pragma once

#include "outreach/promotion/cross_promo_icon.h"

namespace Kestrane::CrossPromo {

// Comes and goes.
class CrossPromoView : public Component, public ICrossPromoView {
public:
	CrossPromoManager& GetCrossPromoManager() const override { return *m_manager; }
	bool IsVisible() const override { return Object().IsSelfActive(); }
	void Show(int delay); // seconds; while it waits it isn't asked again
	virtual void Hide();
	virtual void UpdateView(float dt);

protected:
	virtual void Appear();

	Ref<CrossPromoManager> m_manager;
	float m_scaleSize = 0; // of the icons; 0: as they are
	CTweenChainer m_tweens;
	TweenRef m_tweenShow;

private:
	std::optional<Timer> m_timer; // until it is shown
};

} // namespace Kestrane::CrossPromo
