#pragma once

#include "outreach/parental_gateway.h"
#include "outreach/promotion/promo_manager.h"

namespace Kestrane::CrossPromo {

class CrossPromoBanner;
class CrossPromoPopup;

// A bar with a row of our other games, and one of them on a card of its own.
class CrossPromoManager : public PromoManager {
public:
	CrossPromoManager() : PromoManager("crosspromo") {}
	void Authored(Fields& f) override;
	void StartSystem(KesEngine& engine) override;
	void UpdateSystem(float dt) override;

	void ShowBanner(int delay);
	void ShowPopup(int delay, bool isAnyScene = false);
	void HidePopup(); // also one that was about to come
	Fablion::ParentalGateway* Gateway() const { return m_parentalGateway; }

private:
	void OnSceneShown() override { ShowBanner(2), ShowPopup(2); }
	void OnNewList() override;
	bool HasPopups() const override { return true; }
	std::string LogText(const std::string& text, bool) const override { return "cross promo : " + text; }

	Ref<CrossPromoBanner> m_banner;
	Ref<CrossPromoPopup> m_popup;
	std::vector<int> m_indexSceneBanner, m_indexScenePopup; // where they are shown; the title alone when there are none
	Ref<Fablion::ParentalGateway> m_parentalGateway;        // before any page
};

} // namespace Kestrane::CrossPromo
