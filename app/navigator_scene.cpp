#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "props/home/game_navigation.h"
#include "roleplay/game_controller.h"

namespace Kestrane::Fablion {

struct NavigatorSceneEv : BaseReceiverEv {
	std::string m_sceneId; // as the engine names it: "Map"
	std::vector<SfxData> m_sfxs;
	void List(Fields& f) { BaseReceiverEv::List(f), f("m_sceneId", m_sceneId), f("m_sfxs", m_sfxs); }
};

// Leads from a location to a scene that is none, when an event comes.
class FblNavigatorWithTransition : public FblComponentActive, public IWayOut {
public:
	std::vector<NavigatorSceneEv> m_navSceneEvs;

	void Authored(Fields& f) override { f("m_navSceneEvs", m_navSceneEvs); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		NavigatorSceneEv* way = IsActive() ? FirstMatch(m_navSceneEvs, ev, scope) : nullptr;
		if (!way) return false;
		PlaySounds(way->m_sfxs);
		GoTo(way->m_sceneId);
		return true;
	}

protected:
	virtual void GoTo(const std::string& scene) {
		if (GameController()) GameController()->ChangeScene(scene); // saves what was played
	}
};
COMPONENT(FblNavigatorWithTransition)

// The same from any scene. Unused so far: for ways out of the map and the studio.
class FblNavigatorScene : public FblNavigatorWithTransition {
	void GoTo(const std::string& scene) override {
		if (GameController()) return FblNavigatorWithTransition::GoTo(scene);
		Engine()->GetSystem<SceneTransition::SceneTransitionManager>()->ToScene(scene);
	}
};
COMPONENT(FblNavigatorScene)

} // namespace Kestrane::Fablion
