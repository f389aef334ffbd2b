#include "engine/classes.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// Pulling a lever does what a tap does; the view would take the finger over otherwise.
class FblLever : public FblComponentActive, public IUserInputDrag {
public:
	void OnStartSDrag(SwipeEventData) override {
		auto* tappable = Owner()->GetFblComponent<IUserInputTap>();
		if (tappable) tappable->OnTap(*Owner()->Parts().TapArea());
	}
	void OnDrag(SwipeEventData) override {}
	void OnEndDrag(SwipeEventData) override {}
};

COMPONENT(FblLever)

} // namespace Kestrane::Fablion
