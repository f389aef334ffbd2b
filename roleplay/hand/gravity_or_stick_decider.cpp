#include "roleplay/hand/gravity_or_stick_decider.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

FblGravityOrStickDecider::FblGravityOrStickDecider(FblGameController& gameController)
	: m_gameController(&gameController) {}

void FblGravityOrStickDecider::Decide(
	FblObject& obj, const std::function<void()>& OnNoDestination, FblSurfacePart* onto, Fall fall) {
	FblGameController& game = *m_gameController;
	Vector2 offset = game.GetMainCameraController().GetOutOfBGOffset(obj.Parts().Data());
	Ref<FblSurfacePart> met = onto;
	// Trashed: perhaps by the answer to its own submit.
	auto falls = [&](Vector2 beyond, bool isForced, FblSurfacePart* over = nullptr) {
		return !obj.Trashed && game.GetGravityController().InitFall(obj, beyond, isForced, over, fall);
	};
	bool isSettled = (!obj.Trashed && game.GetCollisionController().IsCollisionSubmitted(offset, obj, met)) ||
		falls(offset, false, met) || falls(offset, true) || // the floor takes what hangs over its end,
		falls({offset.x, -0.5f}, true);                     // and what was let go below it
	if (!isSettled) NoDestination(obj, OnNoDestination);
}

void FblGravityOrStickDecider::NoDestination(FblObject& obj, const std::function<void()>& OnNoDestination) {
	if (!obj.Trashed) {
		m_gameController->GetLayerController().OnNoDestination(obj);
		KeepInReach(obj);
	}
	if (OnNoDestination) OnNoDestination();
}

// Nothing pulls it back from beyond an edge, and no finger ever gets there.
void FblGravityOrStickDecider::KeepInReach(FblObject& obj) {
	auto& camera = m_gameController->GetMainCameraController();
	PartData* parts = obj.Parts().Data();
	float top = camera.GetAreaHalfSize().y;
	if (!parts || top <= 0) return;
	Vector2 beyond = camera.GetOutOfBGOffset(parts) + Vector2{0, std::max(parts->WorldTopBorder() - top, 0.0f)};
	obj.RootTransform().SetPos(obj.RootTransform().Pos() - beyond);
}

} // namespace Kestrane::Fablion
