#include "engine/classes.h"
#include "props/rides/tap_ride.h"

namespace Kestrane::Fablion {

// The swing ship.
class FblGalleon : public FblTapRide {
	Ref<SceneObject> m_rotatedObject; // the hull

public:
	void Authored(Fields& f) override {
		FblTapRide::Authored(f);
		f("m_rotatedObject", m_rotatedObject);
	}
	void InitComponent() override {
		FblTapRide::InitComponent();
		if (m_rotatedObject) AddSwing();
	}

protected:
	void PlayStartSounds() override {
		PlaySound("button");
		PlaySound("machine_press");
	}

private:
	void AddSwing() {
		static constexpr std::pair<float, float> swing[] = {{-5, 0.7f}, {10, 1.3f}, {-15, 1.1f}, {18, 1}, {-20, 0.9f},
			{22, 0.8f}, {-24, 0.8f}, {28, 0.8f}, {-30, 0.8f}, {30, 0.8f}, {-30, 0.8f}, {30, 0.8f}, {-30, 0.8f},
			{30, 0.8f}, {-30, 0.8f}, {20, 0.8f}, {-15, 1}, {10, 1.2f}, {-5, 1}, {3, 0.8f}, {-1, 0.6f}, {0, 0.4f}};
		std::vector<RotationData> steps;
		for (auto [angle, seconds] : swing)
			steps.emplace_back(angle, seconds, steps.empty() ? Easing::OutQuad : Easing::InOutQuad);
		Owner()->Tweener().AddTween(CTweenRotation("", TargetType::Transform, *m_rotatedObject, steps));
	}
};

COMPONENT(FblGalleon)

} // namespace Kestrane::Fablion
