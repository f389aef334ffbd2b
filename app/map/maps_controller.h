#pragma once

#include "engine/scroll_view.h"
#include "framework/sfx_manager.h"
#include "roleplay/scene/popup.h"
#include "roleplay/scene_controller.h"

namespace Kestrane::Fablion {
class FblSceneTracker;
}
namespace SceneTransition {
class SceneTransitionManager;
}

namespace Tollmarrow::FablionWorld {

using namespace Kestrane;
using namespace Kestrane::Fablion;

// The map of the town: the child scrolls about and taps a house. It comes back where it was left.
class MapsController : public FblSceneController {
public:
	void Authored(Fields& f) override;
	void InitSceneController(ISceneStarter& starter) override;
	void StartSceneController(ISceneStarter& starter) override;
	void Called(const std::string& what, const std::string& with) override;

	void PlayTapSceneSound();
	void NavigateToScene(const std::string& sceneId);       // a location
	void NavigateToDirectScene(const std::string& sceneID); // any other scene, such as the studio
	void ShowComingSoonPopup();
	void SetCanInteract(bool canInteract) { CanInteract = canInteract; }

	Ref<ScrollView> m_scroller; // its object has an FblObject: the sender of "ev_autoscroll"
	Ref<FblPopup> m_comingSoonPopup;
	SfxData m_selectSceneSfx{"select_scene", ""};
	bool CanInteract = false; // until the scene has started, and once a place was chosen

private:
	static void PutAmongHouses(SceneObject& place);
	void Greet();
	void ScrollWhereItWas();

	Ref<SfxManager> m_sfxManager;
	Ref<SceneTransition::SceneTransitionManager> m_sceneTransitionManager;
	Ref<FblSceneTracker> m_sceneTracker;
};

} // namespace Tollmarrow::FablionWorld
