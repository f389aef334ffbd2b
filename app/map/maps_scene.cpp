#include "app/map/maps_scene.h"
#include "app/map/maps_controller.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/scene/locations.h"

namespace Tollmarrow::FablionWorld {

void MapsScene::Authored(Fields& f) { f("m_sceneID", m_sceneID), f("m_buildingImages", m_buildingImages); }

void MapsScene::Started() {
	if (IsSceneExist()) return;
	for (Image* image : m_buildingImages)
		if (image) image->color = {100 / 255.0f, 100 / 255.0f, 100 / 255.0f, 1};
}

bool MapsScene::IsSceneExist() const { return Constants::IsSceneExist(m_sceneID); }

// Drags scroll the map. Where nothing does that, the developer learns it.
bool MapsScene::Takes(PointerEvent event) const {
	return event == PointerEvent::Click || (event == PointerEvent::Drag && !Object().GetAbove<ScrollView>());
}

void MapsScene::OnPointer(PointerData& data) {
	if (data.event == PointerEvent::Drag) {
		data.endDrag = true;
		return LogInfo(Object().name + " is showing ERROR");
	}
	auto* controller = Object().GetAbove<MapsController>();
	if (!controller || !controller->CanInteract) return;
	controller->PlayTapSceneSound();
	if (IsSceneExist()) controller->NavigateToScene(m_sceneID);
	else controller->ShowComingSoonPopup();
}

COMPONENT(MapsScene)

} // namespace Tollmarrow::FablionWorld
