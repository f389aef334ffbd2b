#include "roleplay/ground/outer_space_area.h"
#include "engine/random.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

FblOuterSpaceAreaController::FblOuterSpaceAreaController(FblGameController& gameController)
	: m_gameController(&gameController) {}

// Not before: whoever showed its saved state at once has ended all tweens of its object.
void FblOuterSpaceAreaController::OnStartGame() {
	for (auto* place : m_gameController->ObjectsRoot()->GetAllBelow<FblPlaceColliderPart>())
		if (auto* data = place->GetUnmoveCollideableData(); data && data->m_isOuterSpace)
			for (FblObject* object : place->Held()) OnStickDone(*object);
}

void FblOuterSpaceAreaController::OnStickDone(FblObject& obj) {
	float depth = RandomInt(m_floatingMin, m_floatingMax) * 0.0001f;
	float leg = RandomInt(m_floatingSpeedMin, m_floatingSpeedMax) * 0.001f;
	StartBobbing(obj, Constants::TwOuterSpaceFloating, depth, leg);
}

void FblOuterSpaceAreaController::RemoveFromSpace(FblObject& obj) {
	obj.Tweener().StopTween(Constants::TwOuterSpaceFloating);
}

} // namespace Kestrane::Fablion
