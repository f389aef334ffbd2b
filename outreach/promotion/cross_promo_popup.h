#pragma once

#include "outreach/promotion/cross_promo_view.h"

namespace Kestrane::CrossPromo {

// The card: another game each time that it was closed.
class CrossPromoPopup : public CrossPromoView {
public:
	void Authored(Fields& f) override;
	void Called(const std::string& what, const std::string&) override {
		if (what == "OnClose") OnClose();
	}
	void InitView(CrossPromoManager& manager, bool hideAdText);
	void Hide() override;
	void OnIconPress() override { OnClose(); }
	void OnClose();
	void RefreshIcon();

private:
	void Appear() override;
	void PutCloseButton();

	Ref<PopupIcon> m_icon;
	Ref<RectTransform> m_closeButton;

	Ref<CanvasGroup> m_canvasGroup;
	size_t m_indexPopup = 0;
};

} // namespace Kestrane::CrossPromo
