#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Draws its object in the order in which it stands among its siblings.
class FblAutoSortingGroup : public FblComponentBase {
public:
	void OnStartGame() override { AutoSetSortingGroup(); }
	void AutoSetSortingGroup() {
		if (auto* group = Object().Get<SortingGroup>()) group->order = Object().SiblingIndex();
	}
};

COMPONENT(FblAutoSortingGroup)

} // namespace Kestrane::Fablion
