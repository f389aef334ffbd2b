#include "engine/classes.h"
#include "props/travel/truck_trip.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surface.h"

namespace Kestrane::Fablion {

// Drives off as soon as somebody gets in or onto its bed, or with a tap. What lies there comes along.
class FblFarmTruck : public TruckTrip, public ISurfaceColliderTrigger {
public:
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_tapArea)) Go();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.mover.GetFblComponent<FblCharacter>()) Go();
	}
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override { // on the bed
		if (landed.Owner()->GetFblComponent<FblCharacter>()) Go();
	}

private:
	// On the road it passes in front of what lies on the pavement; at home it hides none of it. Its place among the
	// others may have changed meanwhile.
	void OnDepart() override { Owner()->SetLayerSortingOrder(Owner()->RootTransform().GetSiblingIndex() + 1000); }
	void OnHome() override { Owner()->SetLayerSortingOrder(Owner()->RootTransform().GetSiblingIndex()); }
};

COMPONENT(FblFarmTruck)

} // namespace Kestrane::Fablion
