#pragma once

#include "outreach/promotion/cross_promo_manager.h"

namespace Kestrane::CrossPromo {

// Where icons are: the bar, or the card.
class ICrossPromoView {
public:
	virtual ~ICrossPromoView() = default;
	virtual CrossPromoManager& GetCrossPromoManager() const = 0;
	virtual bool IsVisible() const = 0;
	virtual void OnIconPress() = 0; // and its page is open
};

// A picture that leads to a game's page in the store, once a grown-up has passed the gate.
class CrossPromoIcon : public Component {
public:
	void Authored(Fields& f) override { f("m_image", m_image), f("m_placeHolder", m_placeHolder); }
	void Called(const std::string& what, const std::string&) override {
		if (what == "OnPress") OpenURL();
	}
	virtual void InitCrossPromoIcon(ICrossPromoView& controller, float scaleSize, bool hideAdText);
	bool SetSpriteAndUrl(const IconData& icon); // false, and nothing is seen, without its picture
	void OpenURL();
	Vector2 ScaledSize() const { return m_rect->Size() * m_scaleSize; }

protected:
	Ref<Image> m_image;
	Ref<RectTransform> m_placeHolder; // the part that shakes
	Ref<ICrossPromoView> m_controller;
	Ref<RectTransform> m_rect;
	float m_scaleSize = 1;
	std::string m_url;
};

class PopupIcon : public CrossPromoIcon {};

// Shakes now and then.
class BannerIcon : public CrossPromoIcon {
public:
	void Authored(Fields& f) override { CrossPromoIcon::Authored(f), f("m_adText", m_adText); }
	void InitCrossPromoIcon(ICrossPromoView& controller, float scaleSize, bool hideAdText) override;
	void StartDelayAnimation();
	void UpdateIcon(float dt);

private:
	void StartAnimation();

	Ref<SceneObject> m_adText; // the badge: its first child is a text
	CTweenChainer m_moveTween;
	std::optional<Timer> m_timer; // until it shakes
};

} // namespace Kestrane::CrossPromo
