/*
 * Collects the controllers from the scene's listed objects, then passes each stage of the scene's
 * life on to them in list order. Empty references are skipped at every stage.
 */
#include "framework/scene_starter.h"
#include "engine/classes.h"
#include "engine/log.h"

namespace Kestrane {

void SceneStarter::Authored(Fields& f) { f("m_sceneControllerObjs", m_sceneControllerObjs); }

void SceneStarter::Started() {
	// Set first, so that controllers can already ask Engine() while initialising.
	m_engine = KesEngine::Instance();
	for (auto& object : m_sceneControllerObjs) {
		if (!object) continue;
		if (auto* controller = object->Get<ISceneController>()) m_controllers.Add(controller);
		else LogError("scene controller objects " + object->Path() + " is not a scene controller");
	}
	// Two passes: when the first controller starts, the last is already initialised and can be
	// used through GetController.
	for (auto& controller : m_controllers)
		if (controller) controller->InitSceneController(*this);
	for (auto& controller : m_controllers)
		if (controller) controller->StartSceneController(*this);
}

void SceneStarter::Step(float dt) {
	for (auto& controller : m_controllers)
		if (controller) controller->UpdateSceneController(dt);
}

void SceneStarter::LateStep(float dt) {
	for (auto& controller : m_controllers)
		if (controller) controller->LateUpdateSceneController(dt);
}

// What the scene had loaded goes with the last one who holds it.
void SceneStarter::Destroyed() {
	// The order is the same as at the start, not reversed, so earlier controllers have already
	// ended when later ones are told.
	for (auto& controller : m_controllers)
		if (controller) controller->DestroySceneController();
}

COMPONENT(SceneStarter)

} // namespace Kestrane
