#include "engine/classes.h"
#include "props/kitchen/cookware.h"
#include "props/kitchen/grill.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderSkewerArea = "SkewerPlace";

// Food is stuck onto it, and cooks while it lies on a grill. Nothing more can be stuck onto it there.
class FblSkewer : public FblCookware, public IUnmoveColliderDisabler {
public:
	void OnStartGame() override {
		FblCookware::OnStartGame();
		FblObject* below = Owner()->Parenting().Parent();
		if (below && below->GetFblComponent<FblGrill>()) LieOnGrill();
	}
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		auto* grill = data.placeOwner.GetFblComponent<FblGrill>();
		if (!grill || !data.place.starts_with(ColliderSkewerArea)) return;
		SetCanCook(grill->CanCook());
		LieOnGrill();
	}
	void OnStartDrag() override {
		FblCookware::OnStartDrag();
		BlockPlaces(*Owner(), *this, false);
	}

private:
	void LieOnGrill() {
		SetSmokeActive(!Owner()->Parenting().Childs().empty());
		BlockPlaces(*Owner(), *this, true);
	}
};

COMPONENT(FblSkewer)

} // namespace Kestrane::Fablion
