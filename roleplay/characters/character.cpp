#include "roleplay/characters/character.h"
#include "engine/classes.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/ground/surface.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/common_object_collisions.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/scene_object_creator.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderBedHorizontalLeft = "BedHorLeftPlaceColliderPart";
static constexpr const char* ColliderBedHorizontalRight = "BedHorRightPlaceColliderPart";
static constexpr const char* ColliderYogaStandPosePlace = "YogaStandPosePlacePart";
static constexpr const char* ColliderYogaSitPosePlace = "YogaSitPosePlacePart";
static constexpr const char* ColliderTreadmillPlace = "TreadmillColliderPart";
static constexpr const char* ColliderOuterSpace = "OuterSpacePart";
static constexpr const char* SurfaceStandArea = "StandArea";

static IRide* RideOf(const FblObject* owner) { return owner ? owner->GetFblComponent<IRide>() : nullptr; }
static bool TakesHands(const FblObject* owner) { return RideOf(owner) && RideOf(owner)->TakesHands(); }

void FblCharacter::Authored(Fields& f) {
	f("m_charId", m_charId), f("m_isAdult", m_isAdult), f("m_hulaHoopFrontMask", m_hulaHoopFrontMask);
}

// ---- They come into being

void FblCharacter::InitComponent() {
	SetView(*SceneController()->SceneStarter(), *SceneController());
	m_characterController = std::make_unique<FblCharacterGameController>(*this);
	if (!m_sceneData) return;
	Object().SetLocalAngle(m_sceneData->m_characterTrans.m_rotation);
	Object().SetLocalScale({m_sceneData->m_characterTrans.Scale(), 1});
	if (SceneObject* parts = Owner()->Parts().Trans()) parts->SetLocalAngle(m_sceneData->m_partTrans.m_rotation);
}

// The pool calls it before anything else is initialised, so that everybody is in their place by then.
void FblCharacter::SetView(ISceneStarter& sceneStarter, FblSceneController& sceneController) {
	if (!m_view) m_view = Object().Get<FblCharacterView>();
	if (!m_view || m_view->IsInitialize()) return;
	m_persister = sceneController.CharacterPersister();
	m_game = dynamic_cast<FblGameController*>(&sceneController);
	m_view->m_objectCreator = sceneController.Object().Get<FblSceneObjectCreator>();
	m_view->SetObjectSaver(sceneController.FblGamePersister());
	m_view->InitCharacterView(sceneStarter, *this);
	if (m_view->m_isForUI && Owner()) ToggleCharacterDisabler(false, *this);
}

void FblCharacter::SetPlacement(const CharacterSceneData& sceneData) {
	CurrentScene = sceneData.m_currentScene;
	if (!IsPlacedHere()) return;
	SceneObject* content = m_game->ObjectsRoot();
	SceneObject* group = content->FindChild(Constants::GameplayGroup);
	if (!group) return;
	SceneObject* place = sceneData.m_parent.empty() ? group : FindPlace(sceneData.m_parent, *content, *group);
	bool isGone = !place || place->GetAbove<FblCharacter>(); // or somebody holds it
	if (isGone) return CurrentScene.clear();                 // they wait in the panel
	m_sceneData = sceneData;
	Object().SetParent(place, Keep::Local);
	Object().SetLocalPosition(sceneData.m_characterTrans.Position());
}

// In the room's furniture, or in something that can be carried about itself.
SceneObject* FblCharacter::FindPlace(const std::string& path, SceneObject& content, SceneObject& group) const {
	std::vector<Ref<SceneObject>> carriers;
	for (auto& carrier : ObjectProgressSaver::MoveableObjects(content)) carriers.push_back(&carrier->Object());
	return m_game->m_sceneObjectCreator->FindParent(path, carriers, group);
}

bool FblCharacter::IsPlacedHere() const {
	return m_game && !CurrentScene.empty() && CurrentScene == m_game->GameSceneName();
}

void FblCharacter::AfterInitComponent() {
	if (m_sceneData && IsPlacedHere()) Owner()->RootTransform().SetSiblingIndex(m_sceneData->m_siblingIndex);
}

void FblCharacter::OnStartGame() {
	if (!m_view) return;
	m_view->LoadState();
	FblObject* seat = Owner()->Parenting().Parent();
	if (!seat || !Object().Parent()) return;
	const std::string& place = Object().Parent()->name;
	if (TakesHands(seat) || place.starts_with("SurfingColliderPart") || place.starts_with(SurfaceStandArea)) Ride();
}

bool FblCharacter::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	if (m_view) m_view->OnReceiveEvent(ev, scope);
	return false;
}

void FblCharacter::UpdateComponent(float dt) {
	if (m_view) m_view->UpdateView(dt);
}

// ---- Put down somewhere

void FblCharacter::OnPlaceSubmit(const ColliderTriggerData& data) { PlacementCheck(data.place, &data.placeOwner); }

std::string FblCharacter::PlacementCheck(const std::string& placeName, FblObject* placeOwner) {
	FblCharacterGameController& body = CharacterController();
	bool isChair = IsSeat(placeName);
	if (!isChair) body.SitToStandPose(); // on one, they sit down as soon as the feet touch it
	if (IRide* ride = isChair ? RideOf(placeOwner) : nullptr) {
		PlaySound(ride->BoardingSound());
		if (ride->TakesHands()) Ride();
		return placeName;
	}
	if (placeName.starts_with(SurfaceStandArea) && TakesHands(placeOwner)) return Ride(), placeName;

	using Pose = std::function<void()>;
	const std::pair<const char*, Pose> poses[] = {
		{ColliderBedHorizontalLeft, [&] { body.SleepHorinzontalPose(true); }},
		{ColliderBedHorizontalRight, [&] { body.SleepHorinzontalPose(false); }},
		{Constants::ColliderBedVertical, [&] { body.SleepVerticalPose(); }},
		{ColliderYogaSitPosePlace, [&] { body.YogaSitPose(); }},
		{ColliderYogaStandPosePlace, [&] { body.YogaStandPose(); }},
		{ColliderOuterSpace, [&] { body.FloatingOuterSpace(); }},
		{ColliderTreadmillPlace,
			[&] {
				if (Sfx()) Sfx()->PlaySound("run", placeOwner ? &placeOwner->Object() : nullptr, -1);
				body.RunAnim();
			}},
	};
	for (auto& [place, pose] : poses)
		if (placeName.starts_with(place)) return pose(), placeName;

	if (placeName.starts_with("SurfingColliderPart")) return Ride(), placeName;
	return "";
}

void FblCharacter::OnExitPlace(const ColliderTriggerData& data) {
	FblCharacterGameController& body = CharacterController();
	if (IsBed(data.place)) body.SleepToStandPose();
	if (data.place.starts_with("Yoga")) body.YogaToStandPose();
	if (data.place.starts_with(ColliderOuterSpace)) body.FloatingOuterSpaceToStandPose();
	if (!data.place.starts_with(ColliderTreadmillPlace)) return;
	if (Sfx()) Sfx()->StopAudioByName("run", &data.placeOwner.Object());
	body.RunToStandPose();
}

bool FblCharacter::IsValidToCollide(FblPlaceColliderPart& place) {
	auto* owner = place.OwnerObject();
	auto* checker = owner ? owner->GetFblComponent<ICostumePlace>() : nullptr;
	if (checker) return checker->TakesCostumeOf(*this);
	if (m_view && m_view->IsOnSleepingBag()) return false;
	if (place.Object().name != Constants::ColliderCharPanel) return true;
	return !m_game || !m_game->CharacterPanel() || !m_game->CharacterPanel()->SlotViewIsAnimating();
}

void FblCharacter::OnSticked(FblPlaceColliderPart& place) {
	if (place.Object().name.starts_with(Constants::ColliderSpecialSuitPlace)) // the costume hangs there now
		LetFall(*Owner());
	bool isOnASkateboard = place.Object().name.starts_with("SurfingColliderPart");
	if (isOnASkateboard || CharacterController().Activity() != CharacterActivity::Nothing)
		ClearSeat(*place.OwnerObject(), *Owner());
}

void FblCharacter::OnStartDrag() {
	if (!m_view || m_view->m_isForUI) return;
	Say("squeal");
	if (auto* face = m_view->m_animationBehaviour.Get())
		face->ShowForAMoment(face->AnimationOf(CharacterEmotion::Surprised), 1);
}

void FblCharacter::OnEndDrag() {
	if (!m_view) return;
	if (!IsInsidePanel())
		for (CharacterComponentObject* slot : m_view->m_characterComponentsObject) slot->KeepOne();
	if (!m_view->IsOnSleepingBag()) return;
	m_view->SetSleep(true);
	Ride();
}

void FblCharacter::OnInitFall() { CharacterController().SitToStandPose(); }

void FblCharacter::OnLanded(FblSurfacePart& surface) {
	if (surface.Object().name.starts_with(SurfaceStandArea) && TakesHands(surface.OwnerObject())) Ride();
}

void FblCharacter::OnTap(Collider2D&) {
	if (!m_view || m_view->m_isForUI || !m_view->m_animationBehaviour) return;
	CharacterAnimationBehaviour& face = *m_view->m_animationBehaviour;
	Say(face.IsSleeping() ? "snore" : "giggle");
	face.Laugh();
}

void FblCharacter::ToggleCharacterDisabler(bool enable, IUnmoveColliderDisabler& disabler) {
	BlockPlaces(*Owner(), disabler, !enable);
	BlockHeldPlaces(*Owner(), disabler, !enable);
}

void FblCharacter::SetFree(bool isFree, IUnmoveColliderDisabler& holder) {
	if (auto* draggable = Draggable()) draggable->SetIsActive(isFree);
	ToggleCharacterDisabler(isFree, holder);
}

// ---- Given things

void FblCharacter::OnItemDragged(const ColliderTriggerData& data) {
	if (data.place != Constants::ColliderPlaceMouthEatName || !m_view) return;
	if (data.IsMover(ObjectType::Food)) m_view->OnCollisionEnterWithFood();
	if (data.IsMover(ObjectType::Drink)) m_game->DrinkContacts().OnStartDrink(data.mover, *this);
}

void FblCharacter::OnRemoveItem(const ColliderTriggerData& data) {
	if (data.IsMover(ObjectType::Holdable)) CharacterController().SetHoldItem(false, data.place);
	if (data.place != Constants::ColliderPlaceMouthEatName || !m_view) return;
	if (data.IsMover(ObjectType::Food)) m_view->OnCollisionExitWithFood();
	if (data.IsMover(ObjectType::Drink)) m_game->DrinkContacts().OnStopDrink(data.mover, *this);
}

void FblCharacter::OnSubmitItem(const ColliderTriggerData& data) {
	// A new hat takes the place of the old one, which falls off.
	if (auto* worn = data.collidedPart2->Object().Get<CharacterComponentObject>()) worn->LetFall(&data.mover);
	if (data.IsMover(ObjectType::Holdable)) CharacterController().SetHoldItem(true, data.place);
	auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
	if (data.place != Constants::ColliderPlaceMouthEatName || !mouth || !data.IsMover(ObjectType::Food)) return;
	Ref<FblCharacterView> view = m_view;
	m_game->GetDestructionController().StickAndDestroy(*data.collidedPart1, *mouth, [view] {
		if (view) view->Eating();
	});
}

void FblCharacter::HoldItems() {
	for (FblUnmoveColliderPart* part : Owner()->ComponentSystem().UnmoveColliderPart())
		if (IsHand(part->Object().name)) HoldItemCheck(*part);
}

void FblCharacter::HoldItemCheck(FblUnmoveColliderPart& hand) {
	const std::string& name = hand.Object().name;
	const char* grip = name == Constants::ColliderLeftHandName ? "Parts/GripLeft" : "Parts/GripRight";
	for (FblObject* item : hand.Held()) {
		CharacterController().SetHoldItem(true, name);
		// An older save knows where a hand took it then.
		if (SceneObject* held = item->Object().Find(grip))
			item->RootTransform().SetLocalPos(held->LocalPosition().XY() * -1);
	}
}

FblObject* FblCharacter::HeldAt(Vector2 point) const {
	for (FblUnmoveColliderPart* palm : Owner()->ComponentSystem().UnmoveColliderPart()) {
		const SceneObject& hand = *palm->Object().Parent();
		if (!hand.name.starts_with("Hand") || palm->Held().empty()) continue;
		for (size_t i = 0; i < hand.ChildCount(); i++)
			if (auto* fist = hand.Child(i).Get<SpriteRenderer>(); fist && fist->CoverAt(point) == Cover::Opaque)
				return palm->Held().front();
	}
	return nullptr;
}

// ---- Hula hoop

void FblCharacter::ShowHula(const SpritePtr& hoopFront) {
	if (!m_hulaHoopFrontMask) return;
	m_hulaHoopFrontMask->sprite = hoopFront;
	m_hulaHoopFrontMask->color.a = hoopFront ? 1 : 0;
}

void FblCharacter::PlayHulaHoop(const SpritePtr& hoopFront) {
	ShowHula(hoopFront);
	Owner()->Tweener().PlayTween("tw_playhula");
}

void FblCharacter::StopHulaHoop(bool isTakenOff) {
	if (isTakenOff) ShowHula(nullptr);
	Owner()->Tweener().StopTween("tw_playhula");
	Owner()->Tweener().PlayTween("tw_stophula");
}

// ---- Others ask

static const std::vector<int>& HairGirlTypes() {
	static const std::vector<int> types{1, 3, 5, 6, 7, 11, 12, 13, 14, 15, 16, 21, 22, 23, 25, 31, 32, 33, 34, 35, 36,
		39, 40, 42, 45, 46, 47, 50, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 62, 63, 64, 65, 71, 72, 78, 79, 80, 81, 83,
		84, 85, 86, 88, 89, 90, 91, 93};
	return types;
}

bool FblCharacter::IsWoman() const {
	CharacterComponent* hair = m_view ? m_view->FindCharacterComponentBySaveID("hair") : nullptr;
	CharacterComponent* beard = m_view ? m_view->FindCharacterComponentBySaveID("beard") : nullptr;
	if (!hair || !beard || beard->IsShowing()) return false;
	auto& types = HairGirlTypes();
	return std::ranges::find(types, hair->TypeIndex()) != types.end();
}

bool FblCharacter::IsInsidePanel() const { return Object().GetAbove<CharacterPanelUI>(); }

void FblCharacter::Say(const std::string& sound) { PlaySound(m_isAdult ? sound : sound + "_kid", true); }

void FblCharacter::CharacterPlaySound(const SfxData& sfx) {
	if (Sfx()) Sfx()->PlaySound({sfx}, nullptr);
}
void FblCharacter::CharacterStopSound(const SfxData& sfx) {
	if (Sfx()) Sfx()->StopAudioByName(sfx.m_sfxName, nullptr);
}

COMPONENT(FblCharacter)

} // namespace Kestrane::Fablion
