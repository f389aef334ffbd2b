#include "roleplay/characters/worn_props.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "framework/scene_object_ext.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/contact_shade.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/moveable_object_persister.h"
#include "roleplay/scene/persister.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "roleplay/scene/scene_object_creator.h"
#include "roleplay/scene/trash_persister.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderWearArea = "WearArea";

void CharacterComponentObject::Authored(Fields& f) {
	f("m_saveId", m_saveId), f("m_loadFolderPath", m_loadFolderPath), f("m_loadFilePrefix", m_loadFilePrefix);
	f("m_changeComponentEvent", m_changeComponentEvent), f("m_removeComponentEvent", m_removeComponentEvent);
	f("m_maskClonedObject", m_maskClonedObject), f("m_clonePlace", m_clonePlace);
}

void CharacterComponentObject::InitComponentObject(ISceneStarter& sceneStarter, FblCharacterView& view) {
	m_characterView = &view;
	auto* persisters = sceneStarter.Engine() ? sceneStarter.Engine()->GetSystem<GamePersisters>() : nullptr;
	if (!persisters) return;
	m_movedObjectPersister = persisters->GetPersister<FblMoveableObjectPersister>();
	m_trashPersister = persisters->GetPersister<FblTrashPersister>();
	m_settings = persisters->GetPersister<FblPersister>();
}

bool CharacterComponentObject::CustomablePart() const {
	return m_saveId == "bag" || m_saveId == "glass" || m_saveId == "hat";
}

void CharacterComponentObject::OnEventReceive(const BaseSenderEv& ev, EventScope scope) {
	for (auto& filter : m_changeComponentEvent)
		if (auto type = filter.Matches(ev, scope) ? NumberBehind(filter, ev) : std::nullopt) ChangeType(*type);
	for (auto& filter : m_removeComponentEvent)
		if (filter.Matches(ev, scope)) DestroyAllChild(false);
}

std::vector<Ref<FblObject>> CharacterComponentObject::Props() const {
	std::vector<Ref<FblObject>> props;
	for (auto& child : Object().Children())
		if (auto* prop = child->Get<FblObject>()) props.push_back(prop);
	return props;
}

// ---- Put on, take off

std::string CharacterComponentObject::TemplateOf(int typeIndex) const {
	return Constants::ResourceObjects + m_loadFolderPath + "/" + m_loadFilePrefix + std::to_string(typeIndex);
}

void CharacterComponentObject::ChangeType(int typeIndex) {
	DestroyAllChild(false);
	SceneObject* prefab = LoadTemplate(TemplateOf(typeIndex), Missing::IsFine);
	if (!prefab || !ActualClone(*prefab)) return;
	m_characterView->OnChangeRegularCostume(m_saveId);
}

FblObject* CharacterComponentObject::ActualClone(SceneObject& prefab) {
	FblGameController* game = m_characterView->Controller()->GameController();
	FblObject* prop = nullptr;
	if (game) {
		prop = game->m_runtimeObjectCreator->CloneFblObject(
			&prefab, Object().Get<FblUnmoveColliderPart>(), {}, "", false, false);
		if (prop) prop->Object().SetParent(&ClonePlace(), Keep::Local);
	} else if ((prop = Clone(prefab, &ClonePlace()).Get<FblObject>())) {
		do prop->Object().name = m_settings->GenerateName();
		while (&prop->Object() != World::Current().Find(prop->Object().name)); // somebody here wears one of that name
		prop->Setup();
	}
	if (prop) FitTo(prop->Object(), CustomablePart());
	return prop;
}

void CharacterComponentObject::FitTo(SceneObject& prop, bool atWearArea) {
	if (m_characterView->m_isForUI) {
		SceneObjectExt::SetLayer(prop, Object().layer, true);
		for (auto* shade : prop.GetAllBelow<FblContactShade>())
			shade->Object().SetActive(false); // nobody else hides it
	}
	if (m_maskClonedObject)
		for (auto* renderer : prop.GetAllBelow<SpriteRenderer>()) renderer->mask = MaskInteraction::VisibleInside;
	SceneObject* wornPoint = atWearArea && prop.ChildCount() > 0 ? prop.Child(0).FindChild(ColliderWearArea) : nullptr;
	SceneObject* brim = Object().FindChild(Constants::HatBrim);
	Vector2 place = brim ? brim->LocalPosition().XY() : Vector2();
	if (wornPoint) prop.SetLocalPosition(place - wornPoint->LocalPosition().XY());
}

void CharacterComponentObject::DestroyAllChild(bool skipTrash) {
	m_loadedData.reset();
	for (FblObject* prop : Props()) {
		if (!prop) continue;
		if (!skipTrash && m_trashPersister) m_trashPersister->AddTrashedObject(*prop);
		prop->Object().Destroy();
	}
}

void CharacterComponentObject::LetFall(const FblObject* exceptFor) {
	for (FblObject* prop : Props()) {
		if (!prop || prop == exceptFor) continue;
		prop->Object().SetActive(true);
		if (exceptFor) GiveWay(*prop, *exceptFor); // or it would lie behind the wearer
		else Fablion::LetFall(*prop);
	}
}

void CharacterComponentObject::KeepOne() {
	auto props = Props();
	if (props.size() > 1) LetFall(props.front());
}

// ---- Saved with the person

std::vector<CharacterObjectData> CharacterComponentObject::GetComponentData() {
	if (m_loadedData) return *m_loadedData;
	std::vector<CharacterObjectData> entries;
	ObjectProgressSaver* saver = m_characterView->GetObjectProgressSaver();
	for (FblObject* prop : Props()) {
		if (!prop || !saver) continue;
		auto& records = entries.emplace_back(CharacterObjectData{saver->GetObjectHeldData(*prop, false), m_saveId});
		// Whoever carries a thing about keeps it from coming home by itself.
		for (auto& record : records.m_objectData) {
			if (record.m_originalScene.empty()) continue;
			LogInfo("Child Hold " + record.m_objectName + " Originated from " + record.m_originalScene);
			m_movedObjectPersister->AddName(record.m_objectName);
		}
	}
	return entries;
}

void CharacterComponentObject::SetComponentData(const std::vector<CharacterObjectData>& entries) {
	bool isForUI = m_characterView->m_isForUI;
	if (isForUI) DestroyAllChild(true), m_loadedData.emplace();
	for (auto& entry : entries) {
		if (entry.m_id != m_saveId) continue;
		if (isForUI) m_loadedData->push_back(entry);
		if (!isForUI || CustomablePart()) CloneObjectByList(entry);
	}
	auto props = Props();
	for (size_t i = 1; i < props.size(); i++) props[i]->Object().SetActive(false); // one too many, until it falls off
}

void CharacterComponentObject::CloneObjectByList(const CharacterObjectData& entry) {
	bool isForUI = m_characterView->m_isForUI;
	FblSceneObjectCreator* creator = m_characterView->m_objectCreator;
	if (!creator) return;
	for (auto& made : creator->CreateCarried(entry.m_objectData, ClonePlace(), !isForUI)) {
		if (!made) continue;
		FitTo(*made, false);
		if (isForUI) made->Get<FblObject>()->Setup();
	}
}

COMPONENT(CharacterComponentObject)

} // namespace Kestrane::Fablion
