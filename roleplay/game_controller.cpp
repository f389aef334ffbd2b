#include "roleplay/game_controller.h"
#include "app/scene_transition_manager.h"
#include "app/tlmrw_fbl_system.h"
#include "engine/classes.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "framework/bgm_manager.h"
#include "props/kitchen/drink_controller.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/characters/character_pool.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/ground/outer_space_area.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/gravity_or_stick_decider.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/bgm_controller.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/game_voice_over.h"
#include "roleplay/scene/gameplay_ui.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/persister.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "roleplay/scene/scene_object_creator.h"
#include "roleplay/scene/trash_persister.h"
#include <unordered_set>

namespace Kestrane::Fablion {

FblGameController::FblGameController() = default;
FblGameController::~FblGameController() = default;

void FblGameController::Authored(Fields& f) {
	FblSceneController::Authored(f);
	f("m_gameplayUI", m_gameplayUI), f("m_characterPool", m_characterPool), f("m_particlePool", m_particlePool);
	f("m_dragLayer", m_dragLayer), f("m_trashedPool", m_trashedPool), f("m_mainCamera", m_mainCamera);
	f("m_commonObjectColPath", m_commonObjectColPath);
	f("m_sceneObjectCreator", m_sceneObjectCreator), f("m_runtimeObjectCreator", m_runtimeObjectCreator);
}

CharacterPanelUI* FblGameController::CharacterPanel() const {
	return m_gameplayUI ? m_gameplayUI->m_charPanel.Get() : nullptr;
}

IDrinkContacts& FblGameController::DrinkContacts() const { return *m_drinkController; }

// ---- The location comes up

void FblGameController::InitSceneController(ISceneStarter& sceneStarter) {
	FblSceneController::InitSceneController(sceneStarter);
	KesEngine& engine = *sceneStarter.Engine();
	m_sceneTransitionManager = engine.GetSystem<SceneTransition::SceneTransitionManager>();
	m_trashPersister = GamePersister()->GetPersister<FblTrashPersister>();
	m_system = engine.GetSystem<Tollmarrow::Fablion::TlmrwFblSystem>();
	if (m_system) m_system->StartInterstititalTimer();
	auto* audio = engine.GetSystem<AudioSystem>();
	m_bgmManager = audio->GetManager<BgmManager>();
	m_voiceOver = std::make_unique<FblGameVoiceOver>(*this, audio->GetManager<SfxManager>(), FblPersister());
	m_gameSceneName = FblPersister()->GameSceneName;
	if (m_gameplayUI) m_gameplayUI->Init(*this);
	m_runtimeObjectCreator->Init(FblPersister());
	m_gravOrStickDecider = std::make_unique<FblGravityOrStickDecider>(*this);
	if (auto text = LoadText(m_commonObjectColPath)) {
		auto data = FromJson<CommonObjectCollisionData>(*text);
		if (data) m_commonObjectColData = *data;
		else ReportProblem("\"" + m_commonObjectColPath + "\" can't be read", &Object());
	}

	if (!m_gameSceneName.empty()) RebuildLocation();
	SceneObject* group = m_gameContent->FindChild(Constants::GameplayGroup);
	m_groundSurface = group ? m_sceneObjectCreator->GetSurface(*group) : nullptr;
	if (m_characterPool) m_characterPool->BringEverybody(*CharacterPersister());
	for (FblCharacter* character : m_gameContent->GetAllBelow<FblCharacter>())
		m_allCharactersInScene.push_back(character);
	if (m_characterPool) m_characterPool->InitCharacterPool(sceneStarter, *this);
	if (m_particlePool) m_particlePool->InitParticle(sceneStarter, *this);
	if (m_trashPersister) m_trashPersister->LoadTrash();
}

// From what was saved at the last departure, or on the first visit from the location's own data.
void FblGameController::RebuildLocation() {
	SceneObject* group = m_gameContent->FindChild(Constants::GameplayGroup);
	SceneObject* camMover = m_gameContent->FindChild(Constants::MainCameraMover);
	FblGamePersister()->SetScene(m_gameSceneName, m_gameContent, group, camMover);
	FblGamePersister()->SetGamecontroller(this);
	if (m_trashPersister) m_trashPersister->SetGameController(this);
	if (!FblGamePersister()->LoadProgress(false)) FblGamePersister()->LoadDefault(true);
	m_sceneObjectCreator->CreateObjects(m_gameSceneName, *FblGamePersister(), *m_gameContent, group, camMover);
}

void FblGameController::InitObjectControllers() {
	m_userInputController = std::make_unique<FblUserInputController>(*this);
	m_layerController = std::make_unique<FblLayerController>(*this, *m_gameContent, *m_dragLayer);
	m_gravityController = std::make_unique<FblGravityController>(*this);
	m_collisionController = std::make_unique<FblCollisionController>(*this);
	m_destructionController = std::make_unique<FblDestructionController>(*this);
	m_drinkController = std::make_unique<FblDrinkController>();
	m_mainCameraController = std::make_unique<FblMainCameraController>(*this, m_mainCamera);
	m_draggableListenerController = std::make_unique<FblDraggableListenerController>();
	m_waterSurfaceController = std::make_unique<FblWaterAreaController>(*this);
	m_outerSpaceAreaController = std::make_unique<FblOuterSpaceAreaController>(*this);
	m_bgmController = std::make_unique<FblBGMController>(m_bgmManager);
	m_controllers = {m_userInputController.get(), m_collisionController.get(), m_gravityController.get(),
		m_destructionController.get(), m_drinkController.get(), m_layerController.get(), m_mainCameraController.get(),
		m_draggableListenerController.get(), m_waterSurfaceController.get(), m_outerSpaceAreaController.get(),
		m_bgmController.get()};
}

// A damaged save may call a thing as somebody, or what stands fast, is called. The thing goes on under a new name.
static void RenameTwins(const std::vector<Ref<FblObject>>& objects, FblPersister& names) {
	std::unordered_set<std::string> taken;
	std::vector<SceneObject*> things;
	for (FblObject* object : objects) {
		if (!object) continue;
		bool isThing = ObjectProgressSaver::IsMoveable(*object) && !object->Object().Get<IPerson>();
		if (isThing) things.push_back(&object->Object());
		else taken.insert(object->Object().name);
	}
	for (SceneObject* thing : things) {
		if (taken.contains(thing->name)) LogError("there is a second " + thing->name);
		while (!taken.insert(thing->name).second) thing->name = names.GenerateName();
	}
}

// The interface's objects lead the registry, in reverse order, then comes the drag layer's.
void FblGameController::AddObjOutsideGameContent(std::vector<Ref<FblObject>>& objs) {
	objs.insert(objs.begin(), m_dragLayer->Get<FblObject>());
	if (m_gameplayUI) m_gameplayUI->OnAddObjOutsideGameContent(objs);
	RenameTwins(objs, *FblPersister());
}

// The place is there as it was left. What has come home from the bin is in it, too, or waits outside if its place is
// taken. Then all start, each machine with what it holds; and at last, what came home finds room beside the others.
void FblGameController::StartSceneController(ISceneStarter& sceneStarter) {
	FblSceneController::StartSceneController(sceneStarter);
	if (!m_gameSceneName.empty()) {
		m_sceneObjectCreator->SetScaleAndRotationLoadedObject();
		m_sceneObjectCreator->ComponentsLoad();
	}
	if (m_trashPersister) m_trashPersister->WaitOutside();
	ForEachObject([](FblObject& object) { object.OnStartGame(); });
	for (IComponentController* controller : m_controllers) controller->OnStartGame();
	if (m_characterPool) m_characterPool->PutInOrder(*this);
	if (m_trashPersister) m_trashPersister->SettleIn();
	PartWhoShare(*this);
	if (m_sceneTransitionManager) m_sceneTransitionManager->OnSceneReady();
	FblPersister()->ToGameCount++;
	m_voiceOver->Play();
}

void FblGameController::RetainComponent(IComponent& comp) {
	for (IComponentController* controller : m_controllers) controller->RetainComponent(comp);
}
void FblGameController::AfterRetainedComponent(IComponent& comp) {
	for (IComponentController* controller : m_controllers) controller->AfterRetainedComponent(comp);
}

// ---- It runs

void FblGameController::OnUpdateDone() { m_runtimeObjectCreator->OnUpdateDone(); }

void FblGameController::LateUpdateSceneController(float dt) {
	FblSceneController::LateUpdateSceneController(dt);
	ForEachObject([&](FblObject& object) { object.LateUpdateObject(dt); });
}

// ---- The child leaves

void FblGameController::ToGame(const std::string& nextScene) {
	if (IsLeaving()) return;
	FblPersister()->GameSceneName = StringExt::ToLower(nextScene);
	ChangeScene("Gameplay");
}

// A second door in the same moment must not save again, nor load another scene.
bool FblGameController::IsLeaving() const {
	return m_isLeaving || (m_sceneTransitionManager && m_sceneTransitionManager->IsRunning());
}

void FblGameController::ChangeScene(const std::string& nextScene) {
	if (IsLeaving()) return;
	m_isLeaving = true;
	FinishMotion();
	m_destructionController->TrashAllProgressing();
	m_userInputController->SetDisable(true);
	m_voiceOver->OnChangeScene();
	Start(DelaySave(nextScene));
}

void FblGameController::FinishMotion() {
	m_runtimeObjectCreator->OnUpdateDone();
	m_layerController->ForceReleaseDraggedObjs();
}

Routine FblGameController::DelaySave(std::string nextScene) {
	co_await Seconds(0.1f);
	FinishMotion(); // what began meanwhile
	Save();
	if (m_sceneTransitionManager) m_sceneTransitionManager->ToScene(nextScene);
}

void FblGameController::CharacterSave() { CharacterPersister()->SaveListCharactersData(m_allCharactersInScene); }

// Play may go on afterwards: nothing that is under way ends here.
void FblGameController::Save() {
	GamePersister()->Serializer().SaveTogether([this] { // what somebody holds is in their file, not in the room's
		CharacterSave();
		CharacterPersister()->GiveBack(m_destructionController->ThrownAway());
		GamePersister()->SaveAll();
	});
}

COMPONENT(FblGameController)

} // namespace Kestrane::Fablion
