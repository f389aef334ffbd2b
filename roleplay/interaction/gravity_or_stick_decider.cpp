#include "roleplay/interaction/gravity_or_stick_decider.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/gravity_controller.h"
#include "roleplay/interaction/layer_controller.h"
#include "roleplay/interaction/main_camera.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

FblGravityOrStickDecider::FblGravityOrStickDecider(FblGameController& gameController)
	: m_gameController(&gameController) {}

void FblGravityOrStickDecider::Decide(FblObject& obj, const std::function<void()>& OnNoDestination) {
	auto& gravity = m_gameController->GetGravityController();
	Vector2 offset = m_gameController->GetMainCameraController().GetOutOfBGOffset(obj.Parts().Data());
	const std::function<bool()> tries[] = {
		[&] { return m_gameController->GetCollisionController().IsCollisionSubmitted(offset, obj); },
		[&] { return gravity.InitFall(obj, offset, false); },
		[&] { return gravity.InitFall(obj, offset, true); },
		[&] {
			return gravity.InitFall(obj, {offset.x, -0.5f}, true);
		},
	};
	for (auto& hasDestination : tries) {
		if (obj.Trashed) break; // perhaps by the answer to its own submit
		if (hasDestination()) return;
	}
	NoDestination(obj, OnNoDestination);
}

void FblGravityOrStickDecider::NoDestination(FblObject& obj, const std::function<void()>& OnNoDestination) {
	if (!obj.Trashed) {
		m_gameController->GetLayerController().OnNoDestination(obj);
		KeepInReach(obj);
	}
	if (OnNoDestination) OnNoDestination();
}

// It hangs above the finger, so one at the upper edge would leave it where no finger ever gets.
void FblGravityOrStickDecider::KeepInReach(FblObject& obj) {
	PartData* parts = obj.Parts().Data();
	float top = m_gameController->GetMainCameraController().GetAreaHalfSize().y;
	if (parts && top > 0 && parts->WorldTopBorder() > top)
		obj.RootTransform().SetY(obj.RootTransform().Y() - parts->WorldTopBorder() + top);
}

} // namespace Kestrane::Fablion
