#pragma once

#include "roleplay/places/collision_rules.h"
#include "roleplay/scene_controller.h"

class Camera;

namespace Kestrane {
class BgmManager;
}
namespace SceneTransition {
class SceneTransitionManager;
}
namespace Tollmarrow::Fablion {
class TlmrwFblSystem;
}

namespace Kestrane::Fablion {

class CharacterPanelUI;
class CharacterPool;
class FblBGMController;
class FblCharacter;
class FblCollisionController;
class FblDestructionController;
class FblDraggableListenerController;
class FblDrinkController;
class FblGameplayUI;
class FblGameVoiceOver;
class FblGeneralParticlePool;
class FblGravityController;
class FblGravityOrStickDecider;
class FblLayerController;
class FblMainCameraController;
class FblOuterSpaceAreaController;
class FblRuntimeObjectCreator;
class FblSceneObjectCreator;
class FblSurfacePart;
class FblTrashPersister;
class FblUserInputController;
class FblWaterAreaController;
class IDrinkContacts;

// Runs a location: the hub through which props reach everything else in it.
class FblGameController : public FblSceneController {
public:
	FblGameController();
	~FblGameController() override;
	void Authored(Fields& f) override;

	void InitSceneController(ISceneStarter& sceneStarter) override;
	void StartSceneController(ISceneStarter& sceneStarter) override;
	void LateUpdateSceneController(float dt) override;
	void RetainComponent(IComponent& comp) override;
	void AfterRetainedComponent(IComponent& comp) override;

	void ChangeScene(const std::string& nextScene); // leave: release, trash, save, go
	void ToGame(const std::string& nextScene);      // to another location
	void Save();
	void CharacterSave();
	void FinishMotion(); // what is held is released, what is to be made exists
	bool IsLeaving() const;

	FblUserInputController& GetUserInputController() const { return *m_userInputController; }
	FblLayerController& GetLayerController() const { return *m_layerController; }
	FblGravityController& GetGravityController() const { return *m_gravityController; }
	FblCollisionController& GetCollisionController() const { return *m_collisionController; }
	FblDestructionController& GetDestructionController() const { return *m_destructionController; }
	FblDrinkController& GetDrinkController() const { return *m_drinkController; }
	IDrinkContacts& DrinkContacts() const; // the same, for those who don't know the kitchen
	FblMainCameraController& GetMainCameraController() const { return *m_mainCameraController; }
	FblDraggableListenerController& GetDraggableListenerController() const { return *m_draggableListenerController; }
	FblWaterAreaController& GetWaterSurfaceController() const { return *m_waterSurfaceController; }
	FblOuterSpaceAreaController& GetOuterSpaceController() const { return *m_outerSpaceAreaController; }
	FblBGMController& GetBGMController() const { return *m_bgmController; }
	FblGravityOrStickDecider& GravOrStickDecider() const { return *m_gravOrStickDecider; }

	CharacterPanelUI* CharacterPanel() const; // none without an interface
	SceneObject* DragLayer() const { return m_dragLayer; }
	SceneObject* ObjectsRoot() const { return m_gameContent; }
	const std::vector<Ref<FblCharacter>>& AllCharactersInScene() const { return m_allCharactersInScene; }
	FblTrashPersister* TrashPersister() const { return m_trashPersister; }
	FblSurfacePart* GroundSurface() const { return m_groundSurface; }

	// Authored in the scene; missing ones are done without.
	Ref<FblGameplayUI> m_gameplayUI;
	Ref<CharacterPool> m_characterPool;
	Ref<FblGeneralParticlePool> m_particlePool;
	Ref<SceneObject> m_dragLayer, m_trashedPool;
	Ref<Camera> m_mainCamera;
	CommonObjectCollisionData m_commonObjectColData; // read from the file m_commonObjectColPath
	std::string m_commonObjectColPath = "JSON/CommonObjectCollisions";
	Ref<FblSceneObjectCreator> m_sceneObjectCreator;
	Ref<FblRuntimeObjectCreator> m_runtimeObjectCreator;

protected:
	void AddObjOutsideGameContent(std::vector<Ref<FblObject>>& objs) override;
	void InitObjectControllers() override;
	void OnUpdateDone() override;

private:
	void RebuildLocation();
	Routine DelaySave(std::string nextScene);

	std::unique_ptr<FblUserInputController> m_userInputController;
	std::unique_ptr<FblLayerController> m_layerController;
	std::unique_ptr<FblGravityController> m_gravityController;
	std::unique_ptr<FblCollisionController> m_collisionController;
	std::unique_ptr<FblDestructionController> m_destructionController;
	std::unique_ptr<FblDrinkController> m_drinkController;
	std::unique_ptr<FblMainCameraController> m_mainCameraController;
	std::unique_ptr<FblDraggableListenerController> m_draggableListenerController;
	std::unique_ptr<FblWaterAreaController> m_waterSurfaceController;
	std::unique_ptr<FblOuterSpaceAreaController> m_outerSpaceAreaController;
	std::unique_ptr<FblBGMController> m_bgmController;
	std::unique_ptr<FblGravityOrStickDecider> m_gravOrStickDecider;
	std::unique_ptr<FblGameVoiceOver> m_voiceOver;
	Ref<SceneTransition::SceneTransitionManager> m_sceneTransitionManager;
	Ref<Tollmarrow::Fablion::TlmrwFblSystem> m_system;
	Ref<BgmManager> m_bgmManager;
	Ref<FblTrashPersister> m_trashPersister;
	std::vector<Ref<FblCharacter>> m_allCharactersInScene;
	Ref<FblSurfacePart> m_groundSurface;
	bool m_isLeaving = false;
};

} // namespace Kestrane::Fablion
