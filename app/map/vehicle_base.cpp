#include "app/map/route_base.h"
#include "engine/classes.h"

namespace Tollmarrow::FablionWorld {

struct VehicleImage {
	SpritePtr m_upImage, m_downImage, m_horizontalImage;
	Vector2 m_leftScale{-1, 1}, m_rightScale{1, 1}; // of the horizontal one
	void List(Fields& f) {
		f("m_upImage", m_upImage), f("m_downImage", m_downImage), f("m_horizontalImage", m_horizontalImage);
		f("m_leftScale", m_leftScale), f("m_rightScale", m_rightScale);
	}
};

// A car that is seen from the side, from the front or from behind.
class VehicleBase : public RoadUser {
public:
	Ref<Image> m_targetImage;
	VehicleImage m_images;

	void Authored(Fields& f) override { f("m_targetImage", m_targetImage), f("m_images", m_images); }

protected:
	void DirectTo(Vector2 way) override {
		if (!m_targetImage) return;
		Vector2 scale{1, 1};
		if (std::fabs(way.x) > std::fabs(way.y)) {
			m_targetImage->sprite = m_images.m_horizontalImage;
			scale = way.x > 0 ? m_images.m_rightScale : m_images.m_leftScale;
		} else m_targetImage->sprite = way.y > 0 ? m_images.m_upImage : m_images.m_downImage;
		m_targetImage->SetNativeSize();
		m_targetImage->Object().SetLocalScale({scale.x, scale.y, 1});
	}
};
COMPONENT(VehicleBase)

} // namespace Tollmarrow::FablionWorld
