#include "props/kitchen/ice_cream_cone.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

FblObject* AddIceCream(FblIceCreamCone& cone, const std::string& path, Vector2 at) {
	FblGameController* game = cone.Owner()->GameController();
	if (!game || !cone.m_iceCreamPlace || cone.IceCreamExisted()) return nullptr;
	return game->m_runtimeObjectCreator->CloneFblObject(path, cone.m_iceCreamPlace, at, true, false);
}

// Once there is anything on it, nothing else goes there.
class FblStackableIceCreamCone : public FblIceCreamCone,
								 public IObjFallIntoSurfaceChecker,
								 public IObjStickIntoPlaceColChecker {
public:
	bool IceCreamExisted() const override {
		return FblIceCreamCone::IceCreamExisted() || !Owner()->Parenting().Childs().empty();
	}
	bool IsValidFallingObj(FblObject&) override { return !IceCreamExisted(); }
	bool IsValidStickingObj(FblObject&) override { return !IceCreamExisted(); }
};

COMPONENT(FblIceCreamCone)
COMPONENT(FblStackableIceCreamCone)

} // namespace Kestrane::Fablion
