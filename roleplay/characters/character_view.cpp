#include "roleplay/characters/character_view.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/game_persister.h"

namespace Kestrane::Fablion {

void FblCharacterView::Authored(Fields& f) {
	f("m_charSkinController", m_charSkinController), f("m_animationBehaviour", m_animationBehaviour);
	f("m_specialCostumeHandler", m_specialCostumeHandler), f("m_monsterificationHandler", m_monsterificationHandler);
	f("m_isForUI", m_isForUI), f("m_canEdit", m_canEdit), f("m_isForBuilder", m_isForBuilder);
}

void FblCharacterView::InitCharacterView(ISceneStarter& sceneStarter, FblCharacter& character) {
	m_controller = &character;
	if (!m_charSkinController) m_charSkinController = Object().Get<CharacterSkinController>();
	if (m_charSkinController) m_charSkinController->InitSkinController(character);
	if (m_animationBehaviour) m_animationBehaviour->InitAnimationBehaviour(*this);
	for (auto* slot : Object().GetAllBelow<CharacterComponent>()) m_characterComponents.push_back(slot);
	for (CharacterComponent* slot : m_characterComponents) slot->InitCharacterComponent(*this);
	for (auto* slot : Object().GetAllBelow<CharacterComponentObject>()) m_characterComponentsObject.push_back(slot);
	for (CharacterComponentObject* slot : m_characterComponentsObject) slot->InitComponentObject(sceneStarter, *this);
	if (m_specialCostumeHandler) m_specialCostumeHandler->InitCharacterComponentSpecialCostume(*this);
	if (m_monsterificationHandler) m_monsterificationHandler->InitMonsterification(sceneStarter, *this);
	LoadCharacterView();
	m_isInitialize = true;
}

void FblCharacterView::UpdateView(float dt) {
	if (m_animationBehaviour) m_animationBehaviour->UpdateAnimationBehaviour(dt);
	CharacterComponentSpecialCostume* costume = m_specialCostumeHandler;
	CharacterComponentObject* hat = costume && costume->TypeIndex() > 0 ? FindWornSlot("hat") : nullptr;
	if (hat) costume->ShowHat(hat->IsEmpty()); // another one takes its place
}

void FblCharacterView::OnReceiveEvent(const BaseSenderEv& ev, EventScope scope) {
	if (m_animationBehaviour) m_animationBehaviour->OnEventReceive(ev, scope);
	if (!m_canEdit || !Object().IsActive()) return;
	for (CharacterComponent* slot : m_characterComponents) slot->OnEventReceive(ev, scope);
	for (CharacterComponentObject* slot : m_characterComponentsObject) slot->OnEventReceive(ev, scope);
}

// ---- From the record

void FblCharacterView::LoadCharacterView(const std::string& characterId) {
	if (!characterId.empty()) m_controller->m_charId = characterId;
	FblCharacterPersister* persister = m_controller->Persister();
	const CharacterUnitData* saved = persister ? persister->GetUnitDataByID(m_controller->m_charId) : nullptr;
	if (!saved) return;
	m_unitData = *saved;
	if (!m_isForUI) m_controller->SetPlacement(m_unitData->m_sceneData);
	if (m_charSkinController) m_charSkinController->SetSkinColor(m_unitData->m_skinColor.ToColor());
	LoadAllCharacterComponent();
	if (!m_isForUI || !m_animationBehaviour) return; // in a location the face comes with the pose
	m_animationBehaviour->ChangeEmotion(m_unitData->m_emotion);
	m_animationBehaviour->PlayEmotion();
}

void FblCharacterView::LoadAllCharacterComponent() {
	if (m_isForBuilder) return;
	for (CharacterComponent* slot : m_characterComponents) {
		auto entry =
			std::ranges::find(m_unitData->m_componentData, slot->m_saveId, &CharacterComponentData::m_componentID);
		if (entry != m_unitData->m_componentData.end()) slot->SetComponentData(*entry, false);
	}
	for (CharacterComponentObject* slot : m_characterComponentsObject)
		slot->SetComponentData(m_unitData->m_objectsOnChar);
	if (m_specialCostumeHandler) m_specialCostumeHandler->ChangeType(m_unitData->m_specialCostumeIndex);
	if (m_monsterificationHandler) m_monsterificationHandler->QuickLoadMonster(m_unitData->m_monsterificationIndex);
}

bool FblCharacterView::IsHere() const {
	return m_gamePersister && m_controller->CurrentScene == m_gamePersister->SceneName();
}

void FblCharacterView::LoadState() {
	if (m_isForUI || m_isForBuilder) return;
	if (!m_unitData) return LogInfo("UNITDATA IS EMPTY FOR CHARACTER WITH ID: " + m_controller->m_charId);
	SceneObject* place = Object().Parent();
	CharacterActivity activity = m_unitData->m_sceneData.m_activity;
	if (m_animationBehaviour) {
		m_animationBehaviour->ChangeEmotion(m_unitData->m_emotion);
		if (activity != CharacterActivity::Sleep) m_animationBehaviour->PlayEmotion(); // a sleeper's waits
	}
	if (IsHere() && place) {
		bool isSeated = activity == CharacterActivity::Sit && IsSeat(place->name); // or was sliding down
		if (isSeated) m_controller->CharacterController().SitPose();
		if (activity == CharacterActivity::Sleep || activity == CharacterActivity::Yoga ||
			activity == CharacterActivity::FloatingSpace)
			m_controller->PlacementCheck(place->name, nullptr);
	}
	m_controller->HoldItems();
}

// ---- Into a record

void FblCharacterView::SetObjectSaver(FblGamePersister* persister) { m_gamePersister = persister; }

ObjectProgressSaver* FblCharacterView::GetObjectProgressSaver() const {
	return m_gamePersister ? m_gamePersister->ObjectProgressSaver() : nullptr;
}

std::vector<CharacterComponentData> FblCharacterView::GetListOfUnitData() const {
	std::vector<CharacterComponentData> list;
	for (CharacterComponent* slot : m_characterComponents) list.push_back(slot->GetComponentData());
	return list;
}

std::vector<CharacterObjectData> FblCharacterView::GetListOfObjectData() const {
	std::vector<CharacterObjectData> list;
	for (CharacterComponentObject* slot : m_characterComponentsObject)
		for (auto& entry : slot->GetComponentData()) list.push_back(std::move(entry));
	return list;
}

CharacterUnitData FblCharacterView::GetCharacterUnitData() {
	CharacterUnitData data;
	if (m_charSkinController) data.m_skinColor = m_charSkinController->SkinColor();
	data.m_componentData = GetListOfUnitData();
	data.m_objectsOnChar = GetListOfObjectData();
	if (m_specialCostumeHandler) data.m_specialCostumeIndex = m_specialCostumeHandler->TypeIndex();
	if (m_monsterificationHandler) data.m_monsterificationIndex = m_monsterificationHandler->TypeIndex();
	if (m_isForUI && m_unitData) {
		data.m_emotion = m_unitData->m_emotion, data.m_sceneData = m_unitData->m_sceneData;
		return data;
	}
	if (m_animationBehaviour) data.m_emotion = m_animationBehaviour->Emotion();
	data.m_sceneData = Placement();
	return data;
}

CharacterSceneData FblCharacterView::Placement() {
	if (m_controller->CurrentScene.empty()) return {};
	if (!IsHere()) return m_unitData ? m_unitData->m_sceneData : CharacterSceneData();
	ObjectProgressSaver* saver = GetObjectProgressSaver();
	std::optional<std::string> parent = saver ? saver->PathInLocation(Object()) : std::nullopt;
	if (!parent) return {}; // not in the room: back to the panel

	CharacterSceneData data;
	data.m_currentScene = m_controller->CurrentScene;
	data.m_parent = *parent;
	data.m_siblingIndex = Object().SiblingIndex();
	data.m_activity = m_controller->CharacterController().Activity();
	SceneObject* parts = Object().FindChild("Parts");
	Vector2 at, scale, partsAt;
	float partsAngle = 0;
	FblObject& owner = *m_controller->Owner();
	owner.Tweener().AtRest([&] { // or whoever floats sinks a little with each visit
		at = Object().LocalPosition().XY(), scale = Object().LocalScale().XY();
		if (parts) partsAt = parts->LocalPosition().XY(), partsAngle = parts->LocalAngle();
	});
	auto* gravityable = owner.GetFblComponent<FblGravityable>();
	auto* stickable = owner.GetFblComponent<FblStickableCore>();
	if (gravityable && (gravityable->IsMoving() || gravityable->IsJumpReleasing)) {
		at = gravityable->FinalPos(), scale = gravityable->FinalScale(), partsAngle = gravityable->FinalRot();
	} else if (stickable && stickable->IsSticking()) {
		at = stickable->GetFinalPos(), scale = stickable->GetFinalScale(), partsAngle = stickable->GetFinalRot();
	}
	data.m_characterTrans = TransformData(at, scale, Object().LocalAngle());
	data.m_partTrans = TransformData(partsAt, {1, 1}, partsAngle);
	return data;
}

// ---- Questions and answers

CharacterComponent* FblCharacterView::FindCharacterComponentBySaveID(const std::string& saveId) const {
	for (CharacterComponent* slot : m_characterComponents)
		if (slot && slot->m_saveId == saveId) return slot;
	return nullptr;
}

CharacterComponentObject* FblCharacterView::FindWornSlot(const std::string& saveId) const {
	for (CharacterComponentObject* slot : m_characterComponentsObject)
		if (slot && slot->m_saveId == saveId) return slot;
	return nullptr;
}

void FblCharacterView::OnChangeRegularCostume(const std::string& saveId) {
	if (!m_isInitialize || !m_specialCostumeHandler || !m_specialCostumeHandler->Covers(saveId)) return;
	m_specialCostumeHandler->ChangeType(0);
	BecomeHuman();
}

void FblCharacterView::BecomeHuman() {
	if (m_monsterificationHandler) m_monsterificationHandler->Monsterify(0, true, false);
}

bool FblCharacterView::IsOnSleepingBag() const {
	CharacterComponentObject* slot = FindWornSlot("outerbody");
	if (!slot) return false;
	std::function<bool(SceneObject&)> hasBag = [&](SceneObject& at) {
		for (size_t i = 0; i < at.ChildCount(); i++)
			if (StringExt::Contains(at.Child(i).name, "sleepingbag") || hasBag(at.Child(i))) return true;
		return false;
	};
	return hasBag(slot->Object());
}

void FblCharacterView::SetSleep(bool isSleeping) {
	if (m_animationBehaviour) m_animationBehaviour->SetSleep(isSleeping);
}
void FblCharacterView::Eating() {
	if (m_animationBehaviour) m_animationBehaviour->Eat();
}
void FblCharacterView::OnCollisionEnterWithFood() {
	if (m_animationBehaviour) m_animationBehaviour->OpenMouth();
}
void FblCharacterView::OnCollisionExitWithFood() {
	if (m_animationBehaviour && !m_animationBehaviour->IsEating()) m_animationBehaviour->CloseMouth();
}
void FblCharacterView::OnCollisionEnterWithDrink() {
	if (m_animationBehaviour) m_animationBehaviour->Drink();
}
void FblCharacterView::OnCollisionExitWithDrink() {
	if (!m_animationBehaviour) return;
	m_animationBehaviour->CloseMouth();
	m_animationBehaviour->StopDrinkSfx();
}

COMPONENT(FblCharacterView)

} // namespace Kestrane::Fablion
