#include "app/map/maps_controller.h"
#include "app/map/route_base.h"
#include "app/scene_tracker.h"
#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/random.h"
#include "roleplay/model/object.h"
#include "roleplay/scene/persister.h"

namespace Tollmarrow::FablionWorld {

void MapsController::Authored(Fields& f) {
	FblSceneController::Authored(f);
	f("m_scroller", m_scroller), f("m_comingSoonPopup", m_comingSoonPopup), f("m_selectSceneSfx", m_selectSceneSfx);
}

// ---- The scene comes up

void MapsController::InitSceneController(ISceneStarter& starter) {
	FblSceneController::InitSceneController(starter);
	KesEngine& engine = *starter.Engine();
	m_sfxManager = engine.GetSystem<AudioSystem>()->GetManager<SfxManager>();
	m_sceneTransitionManager = engine.GetSystem<SceneTransition::SceneTransitionManager>();
	m_sceneTracker = engine.GetSystem<FblSceneTracker>();
	for (RouteBase* place : Object().GetAllBelow<RouteBase>()) PutAmongHouses(place->Object());
}

// Houses and trees are drawn from the back to the front, and whoever drives with the place they drive to. So a bus is
// seen in front of the houses above its street, and behind the roofs below it.
void MapsController::PutAmongHouses(SceneObject& place) {
	SceneObject &roads = *place.Parent(), &land = *roads.Parent();
	float kerb = place.LocalPosition().y - 40; // the near one
	int index = roads.SiblingIndex() + 1;
	while (index < int(land.ChildCount()) && land.Child(index).LocalPosition().y >= kerb) index++;
	place.SetParent(&land);
	place.SetSiblingIndex(index);
}

void MapsController::StartSceneController(ISceneStarter& starter) {
	CanInteract = true;
	FblSceneController::StartSceneController(starter); // the word game may hold the houses back
	ForEachObject([](FblObject& object) { object.OnStartGame(); });
	m_sceneTransitionManager->OnSceneReady();
	Greet();
	ScrollWhereItWas();
}

void MapsController::Greet() {
	static const char* const welcomes[] = {"vo_welcome_neighborhood", "vo_world_map"};
	static const char* const welcomesBack[] = {"vo_back_town", "vo_back_town", "vo_enjoying_neighborhood"};
	bool fromMenu = std::exchange(FblPersister()->FromMenu, false);
	m_sfxManager->PlaySound(
		SfxData(fromMenu ? welcomes[RandomInt(0, 2)] : welcomesBack[RandomInt(0, 3)], true, 0.1f, ""));
}

void MapsController::ScrollWhereItWas() {
	LogInfo("LAST SCENE: " + m_sceneTracker->LastScene);
	if (!m_scroller) return;
	if (m_sceneTracker->LastScene == "Gameplay")
		return m_scroller->Content()->SetAnchoredPosition(m_sceneTracker->LastScrollPos);
	BaseSenderEv ev("ev_autoscroll");
	if (auto* sender = m_scroller->Object().Get<FblObject>()) BroadcastEvent(*sender, ev);
}

// ---- The child goes somewhere

void MapsController::Called(const std::string& what, const std::string& with) {
	if (what == "NavigateToDirectScene" && CanInteract) NavigateToDirectScene(with);
	if (what == "ShowComingSoonPopup") ShowComingSoonPopup();
	if (what == "SetCanInteract") SetCanInteract(with == "true");
}

void MapsController::PlayTapSceneSound() { m_sfxManager->PlaySound(m_selectSceneSfx); }

void MapsController::NavigateToScene(const std::string& sceneId) {
	if (m_sceneTransitionManager->IsRunning()) return;
	CanInteract = false;
	if (m_scroller) m_sceneTracker->LastScrollPos = m_scroller->Content()->AnchoredPosition();
	FblPersister()->GameSceneName = StringExt::ToLower(sceneId);
	m_sceneTransitionManager->ToScene("Gameplay");
}

void MapsController::NavigateToDirectScene(const std::string& sceneID) {
	if (m_sceneTransitionManager->IsRunning()) return;
	CanInteract = false;
	FblPersister()->GameSceneName.clear();
	m_sceneTransitionManager->ToScene(sceneID);
}

void MapsController::ShowComingSoonPopup() {
	if (m_comingSoonPopup) m_comingSoonPopup->Open();
}

COMPONENT(MapsController)

} // namespace Tollmarrow::FablionWorld
