#include "app/map/maps_scene.h"
#include "app/scene_transition_manager.h"
#include "engine/play_script.h"
#include "framework/game_persisters.h"
#include "props/home/game_navigation.h"
#include "roleplay/model/object.h"
#include "roleplay/scene/persister.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane;

static std::string Place() {
	World& world = World::Current();
	std::string scene = world.SceneName(world.SceneIndex());
	auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>();
	return scene == "Gameplay" ? persisters->GetPersister<Kestrane::Fablion::FblPersister>()->GameSceneName : scene;
}

static std::string WayTo(const std::string& place) {
	if (Place() == "CharacterCustomization") return "BackButton";
	if (Place() == "Menu") return "PlayButton";
	if (StringExt::IsEqual(place, "CharacterCustomization")) return "StudioButton";
	SceneObject& top = World::Current().Top();
	for (auto* door : top.GetAllBelow<Kestrane::Fablion::IWayOut>(Search::ActiveOnly))
		if (StringExt::IsEqual(door->Location(), place)) return door->Owner()->Object().Path();
	for (auto* house : top.GetAllBelow<FablionWorld::MapsScene>())
		if (StringExt::IsEqual(house->m_sceneID, place)) return house->Object().Path();
	return "HomeButton"; // to the map, and from there to the title
}

// For play scripts: "leave natural1", "leave Menu". Goes by the door or button that leads there, or by way of the map,
// and waits until the child can play on.
void Leave(PlayScript& script, const std::string& place) {
	auto* transitions = KesEngine::Instance()->GetSystem<SceneTransition::SceneTransitionManager>();
	auto stepUntil = [&](bool isRunning, float seconds) {
		for (long left = std::lround(seconds / StepTime); transitions->IsRunning() != isRunning; left--) {
			if (left == 0) throw PlayError(isRunning ? "nothing leads away from here" : "the next scene doesn't come");
			script.step();
		}
	};
	for (int ways = 0; ways == 0 || !StringExt::IsEqual(Place(), place); ways++) {
		if (ways == 3) throw PlayError("the way led to " + Place());
		stepUntil(false, 10);
		script.Tap(WayTo(place));
		stepUntil(true, 2);
		stepUntil(false, 10);
	}
}

} // namespace Tollmarrow::Fablion
