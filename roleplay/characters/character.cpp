#include "roleplay/characters/character.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblCharacterGameController::CheckSitToStandPose(const std::vector<Ref<Collider2D>>& subPartColList) {
	auto isChair = [](Collider2D* collider) {
		return collider && collider->Object().name.starts_with("ChairPlaceColliderPart");
	};
	if (std::ranges::none_of(subPartColList, isChair)) SitToStandPose();
}

COMPONENT(FblCharacter)

} // namespace Kestrane::Fablion
