#include "roleplay/interaction/outer_space_area.h"
#include "engine/random.h"
#include "roleplay/interaction/water_area.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

FblOuterSpaceAreaController::FblOuterSpaceAreaController(FblGameController& gameController)
	: m_gameController(&gameController) {}

void FblOuterSpaceAreaController::AfterRetainedComponent(IComponent& comp) {
	auto* place = dynamic_cast<FblPlaceCollider*>(&comp);
	if (!place) return;
	comp.Owner()->Parenting().TraverseChilds([&](FblObject& object) {
		SceneObject* parent = object.RootTransform().GetParent();
		auto* part = parent ? parent->Get<FblPlaceColliderPart>() : nullptr;
		UnmoveCollideableData* data =
			part && part->GetFblUnmoveCollider() == place ? part->GetUnmoveCollideableData() : nullptr;
		if (!data || !data->m_isOuterSpace) return;
		AddToSpace(object, *part);
		OnStickDone(object);
	});
}

void FblOuterSpaceAreaController::AddToSpace(FblObject& obj, FblPlaceColliderPart& placePart) {
	if (!m_placeMapping.Has(&obj)) m_placeMapping[&obj] = &placePart;
}

void FblOuterSpaceAreaController::OnStickDone(FblObject& obj) {
	if (!m_placeMapping.Has(&obj)) return;
	float depth = RandomInt(m_floatingMin, m_floatingMax) * 0.0001f;
	float leg = RandomInt(m_floatingSpeedMin, m_floatingSpeedMax) * 0.001f;
	StartBobbing(obj, Constants::TwOuterSpaceFloating, depth, leg);
}

void FblOuterSpaceAreaController::RemoveFromSpace(FblObject& obj) {
	if (!m_placeMapping.Erase(&obj)) return;
	obj.Tweener().StopMoveTweens();
}

void FblOuterSpaceAreaController::OnStartGame() {
	for (auto& [object, part] : m_placeMapping)
		if (object && !object->Tweener().IsTweenPlaying(Constants::TwOuterSpaceFloating))
			object->Tweener().PlayTween(Constants::TwOuterSpaceFloating);
}

} // namespace Kestrane::Fablion
