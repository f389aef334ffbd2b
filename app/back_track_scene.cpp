#include "app/scene_tracker.h"
#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"

namespace Kestrane::Fablion {

// The way back: to the scene that was shown before this one.
class FblBackTrackScene : public FblComponentActive {
public:
	std::vector<BaseReceiverEv> m_backTrackSceneEv;
	std::string m_defaultScene; // when there is nothing to go back to

	void Authored(Fields& f) override {
		f("m_backTrackSceneEv", m_backTrackSceneEv), f("m_defaultScene", m_defaultScene);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || !FirstMatch(m_backTrackSceneEv, ev, scope)) return false;
		LoadScene();
		return true;
	}

	void LoadScene() {
		auto& tracker = *Engine()->GetSystem<FblSceneTracker>();
		// From one location to another both are the same scene.
		bool leadsBack = !tracker.LastScene.empty() && tracker.LastScene != tracker.CurrentScene;
		const std::string& target = leadsBack ? tracker.LastScene : m_defaultScene;
		if (GameController()) GameController()->ChangeScene(target); // what was played there is saved first
		else Engine()->GetSystem<SceneTransition::SceneTransitionManager>()->ToScene(target);
	}
};
COMPONENT(FblBackTrackScene)

} // namespace Kestrane::Fablion
