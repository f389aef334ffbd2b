#pragma once

#include "engine/interface.h"
#include "framework/timer.h"
#include "outreach/promotion/promo_manager.h"

namespace Kestrane::BannerCrossPromo {

class BannerCrossPromoView;

// One of our other games in a strip at the edge: the next one after a while, or in the next scene.
class BannerCrossPromoManager : public CrossPromo::PromoManager {
public:
	BannerCrossPromoManager() : PromoManager("bannercrosspromo") {}
	void Authored(Fields& f) override;
	void StartSystem(KesEngine& engine) override;
	void UpdateSystem(float dt) override;

	bool IsActive() const override { return m_isActive && !(m_isStarted && m_jsonURL.empty()); }
	bool ShowBanner(int delay); // false where it isn't shown
	void Hide();
	bool IsShowing() const;

private:
	void ResetBannerChangeTimer();
	void OnSceneShown() override;
	void OnNewList() override;
	std::string LogText(const std::string& text, bool isOfPicture) const override {
		return std::string("<color=blue>") + (isOfPicture ? " " : "") + "banner cross promo : " + text + "</color>";
	}

	bool m_onScreenTop = false; // else it lies along the lower edge
	float m_scale = 0;          // of the picture; 0: as it is
	bool m_changeBannerBasedOnInterval = false;
	int m_bannerChangeInterval = 0; // seconds
	Ref<BannerCrossPromoView> m_bannerView;
	std::vector<int> m_hideIndexSceneBanner; // scenes without it

	bool m_isStarted = false;
	std::optional<Timer> m_changeBannerTimer;
};

// Leads to the game's page.
class BannerCrossPromoIcon : public Component {
public:
	void Authored(Fields& f) override { f("m_image", m_image); }
	void Called(const std::string& what, const std::string&) override {
		if (what == "OnPress") OnPress();
	}
	void SetSpriteAndUrl(const SpritePtr& sprite, const std::string& url) { m_image->sprite = sprite, m_url = url; }
	void OnPress();
	void OnTop();

private:
	Ref<Image> m_image;
	std::string m_url;
};

class BannerCrossPromoView : public Component {
public:
	void Authored(Fields& f) override { f("m_icon", m_icon); }
	void InitView(BannerCrossPromoManager& controller);
	void Show(int delay); // seconds
	void Hide();
	void UpdateView(float dt);
	bool IsShowing() const { return Object().IsSelfActive(); }
	void AddIndex();
	void RefreshIcon();
	void OnTop();
	void SetScale(float scale) { m_icon->Object().SetLocalScale({scale, scale, 1}); }

private:
	Ref<BannerCrossPromoIcon> m_icon;
	Ref<BannerCrossPromoManager> m_controller;
	std::optional<Timer> m_timer; // until it is shown
	int m_indexImage = -1;
};

} // namespace Kestrane::BannerCrossPromo
