#include "engine/classes.h"
#include "props/rides/far_ride.h"

namespace Kestrane::Fablion {

class FblChristmassSleightController : public FblFarRideController {};

// The mountain sleigh. With a reindeer in its harness a tap is enough, or somebody who sits down.
class FblChristmassSleight : public FblFarRide, public IUpdateableComponent {
	std::vector<Ref<FblUnmoveColliderPart>> m_deerPlaces;

public:
	void Authored(Fields& f) override { f("m_deerPlaces", m_deerPlaces); }
	void OnTap(Collider2D&) override {
		if (IsActive() && !Owner()->IsInAction) SetOff();
	}
	void UpdateComponent(float) override { CharScalingCheck(); }

protected:
	FblFarRideController* FindPlaces(SceneObject& location) const override {
		return location.GetBelow<FblChristmassSleightController>();
	}
	void SetOff() override {
		if (m_isBusy) return;
		if (!IsDeerExist()) return Owner()->Tweener().PlayTween("tw_ask_deer");
		PlaySound("button");
		PlaySound("santa_bell", true);
		BroadcastEvent(BaseSenderEv("ev_tap"));
		Travel("tw_ride", "tw_ridebg");
	}
	void OnReturned() override { BroadcastEvent(BaseSenderEv("ev_done")); }

private:
	bool IsDeerExist() const {
		return std::ranges::any_of(
			m_deerPlaces, [](FblUnmoveColliderPart* place) { return place && place->FblObjectCount() > 0; });
	}

	// The sleigh comes back along the mountains mirrored; people don't.
	void CharScalingCheck() {
		for (FblObject* rider : Riders()) {
			auto& transform = rider->RootTransform();
			if (transform.Scale().x < 0) transform.SetLocalScale({-transform.LocalScale().x, transform.LocalScale().y});
		}
	}
};

COMPONENT(FblChristmassSleightController)
COMPONENT(FblChristmassSleight)

} // namespace Kestrane::Fablion
