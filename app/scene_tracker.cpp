#include "app/scene_tracker.h"
#include "engine/classes.h"
#include "engine/world.h"

namespace Kestrane::Fablion {

void FblSceneTracker::InitSystem() { CurrentScene = World::Current().SceneName(World::Current().SceneIndex()); }

void FblSceneTracker::OnChangeScene(int index) {
	LastScene = CurrentScene;
	CurrentScene = World::Current().SceneName(index);
}

COMPONENT(FblSceneTracker)

} // namespace Kestrane::Fablion
