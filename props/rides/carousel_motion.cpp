#include "engine/classes.h"
#include "props/rides/carousel.h"
#include "roleplay/model/motion.h"

namespace Kestrane::Fablion {

// Hanging seats swing as they are carried round.
class FblCarouselMotion : public FblCarouselMovingObject {
	std::vector<Ref<FblMotion>> m_motions; // one a seat
	float m_maxWeightAngle = 45;
	float m_orientation = 0; // 0: they swing sideways, 1: to the front and back
	bool m_reverseOrientation = false;
	struct Swinging {
		Vector3 lastPosition;
		Ref<FblCarouselSortable> seat;
		std::optional<float> rad;
	};
	std::vector<Swinging> m_swinging; // as m_motions

public:
	void Authored(Fields& f) override {
		f("m_motions", m_motions), f("m_maxWeightAngle", m_maxWeightAngle), f("m_orientation", m_orientation);
		f("m_reverseOrientation", m_reverseOrientation);
	}

	void Init(FblCarousel& controller) override {
		FblCarouselMovingObject::Init(controller);
		std::erase_if(m_motions, [](FblMotion* part) { return !part; });
		for (FblMotion* part : m_motions) {
			part->Init();
			part->SetEnable(true, false);
			m_swinging.push_back({part->Object().LocalPosition(), part->Object().GetAbove<FblCarouselSortable>(), {}});
		}
	}
	void SetRadian(int seat, float rad) override {
		if (seat < int(m_swinging.size())) m_swinging[seat].rad = rad;
	}
	void SetWeight(int seat, float weight) override {
		if (seat >= int(m_motions.size())) return;
		float angle = m_maxWeightAngle * weight;
		m_motions[seat]->SetAngleRange({-angle, angle});
	}

	void Simulate(float dt) override {
		float rpm = m_controller ? m_controller->RPM() : 0;
		for (int i = 0; i < int(m_motions.size()); i++) {
			auto& [last, seat, rad] = m_swinging[i];
			if (rad) SetWeight(i, std::abs(std::sin(*rad) * (1 - m_orientation) + std::cos(*rad) * m_orientation));
			if (seat) {
				Vector3 moved = seat->m_position - last;
				float push = moved.x * (1 - m_orientation) + (rpm >= 0 ? 1 : -1) * m_orientation * moved.z;
				if (m_reverseOrientation) push = -push;
				m_motions[i]->Moved({std::abs(rpm) * (push >= 0 ? dt : -dt), 0});
				last = seat->m_position;
			}
			m_motions[i]->UpdateMotion(dt);
		}
	}
};

COMPONENT(FblCarouselMotion)

} // namespace Kestrane::Fablion
