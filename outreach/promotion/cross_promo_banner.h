#pragma once

#include "outreach/promotion/cross_promo_view.h"

namespace Kestrane::CrossPromo {

// The bar: it slides in from the edge that it lies along.
class CrossPromoBanner : public CrossPromoView {
public:
	enum class Position { top, bottom, left, right };

	void Authored(Fields& f) override;
	void InitView(CrossPromoManager& manager, bool hideAdText);
	void Hide() override;
	void UpdateView(float dt) override;
	void OnIconPress() override {}
	void RefreshIcons();

private:
	void PutAtEdge();
	void Appear() override;
	void RepositionIcons();
	bool IsUpright() const { return m_position == Position::left || m_position == Position::right; }

	static constexpr float m_viewThick = 100;
	Position m_position = Position::bottom;
	std::vector<Ref<BannerIcon>> m_icons;
	float m_offset = 0; // of the icons from the outer edge

	Ref<RectTransform> m_rectTransform;
	Vector2 m_showPos, m_hidePos;
};
inline std::span<const char* const> NamesOf(CrossPromoBanner::Position) {
	static const char* const names[] = {"top", "bottom", "left", "right"};
	return names;
}

} // namespace Kestrane::CrossPromo
