#include "roleplay/scene/trash_persister.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "framework/renderer_ext.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/moveable_object_persister.h"
#include "roleplay/scene/scene_object_creator.h"

namespace Kestrane::Fablion {

bool FblTrashPersisterData::HasItem(const std::string& name) const {
	return std::ranges::find(m_items, name, &TrashItemData::m_itemName) != m_items.end();
}

bool FblTrashPersisterData::RemoveItem(const std::string& name) {
	return std::erase_if(m_items, [&](auto& item) { return item.m_itemName == name; });
}

void FblTrashPersister::Init(IDataSerializer& serializer) {
	m_serializer = &serializer;
	LogInfo("Initialize Trash Persister");
}

void FblTrashPersister::StartPersister(GamePersisters& host) {
	m_moveableObjects = host.GetPersister<FblMoveableObjectPersister>();
}

void FblTrashPersister::SetGameController(FblGameController* controller) {
	m_gameController = controller;
	LogInfo("Set GameController " + (controller ? controller->Object().name : ""));
}

void FblTrashPersister::FlushSaveData() {
	m_pastTrash = {};
	m_serializer->Save(m_pastTrash, m_file);
}

// ---- Into the trash

static void Replace(std::vector<std::string>& names, const std::string& name, const std::vector<std::string>& next) {
	if (std::erase(names, name)) names.insert(names.end(), next.begin(), next.end());
}

std::vector<FblObject*> FblTrashPersister::ThrownAway() const {
	return m_gameController ? m_gameController->GetDestructionController().ThrownAway() : std::vector<FblObject*>();
}

void FblTrashPersister::TurnInto(const std::string& name, const std::vector<std::string>& next) {
	for (auto& item : m_pastTrash.m_items) Replace(item.m_relatedItem, name, next);
	for (FblObject* object : ThrownAway()) Replace(object->PuffInto, name, next);
}

void FblTrashPersister::Save(IDataSerializer& serializer) {
	FblTrashPersisterData trash = m_pastTrash;
	std::vector<FblObject*> trashed = ThrownAway();
	for (FblObject* object : trashed)
		if (!object->OriginalScene.empty() && !trash.HasItem(object->Object().name))
			trash.AddItem({object->Object().name, object->PuffInto});
	for (FblObject* object : trashed)
		for (auto& item : trash.m_items) Replace(item.m_relatedItem, object->Object().name, object->PuffInto);
	if (m_moveableObjects)
		for (auto& item : trash.m_items) m_moveableObjects->RemoveName(item.m_itemName); // it lives nowhere now
	serializer.Save(trash, m_file);
}

void FblTrashPersister::AddTrashedObject(const FblObject& object) {
	for (FblObject* each : object.Object().GetAllBelow<FblObject>())
		if (!each->OriginalScene.empty() && !m_pastTrash.HasItem(each->Object().name))
			m_pastTrash.AddItem({each->Object().name, each->PuffInto});
}

void FblTrashPersister::AddTrashedName(const std::string& name) {
	if (!m_pastTrash.HasItem(name)) m_pastTrash.AddItem({name, {}});
}

void FblTrashPersister::RemoveTrashedObject(const FblObject& object) {
	for (FblObject* each : object.Object().GetAllBelow<FblObject>()) RemoveTrashedName(each->Object().name);
}

// ---- And home again

void FblTrashPersister::LoadTrash() {
	m_pastTrash = m_serializer->Load<FblTrashPersisterData>(m_file).value_or(FblTrashPersisterData());
	SceneObject* content = m_gameController ? m_gameController->ObjectsRoot() : nullptr;
	SceneObject* group = content ? content->FindChild(Constants::GameplayGroup) : nullptr;
	if (!group) return;
	const std::string& location = m_gameController->GameSceneName();
	if (m_sceneChecked.contains(location) && m_pastTrash.m_items.empty()) return;
	auto defaults = FblGamePersister::LoadDefaultSceneData(*m_serializer, location);
	if (!defaults) return; // it isn't there yet, or can't be read today
	bool isFirstVisit = m_sceneChecked.insert(location).second;
	ForgetCostumesTakenOff();

	Objects loaded;
	for (auto& object : ObjectProgressSaver::MoveableObjects(*group)) loaded.push_back(&object->Object());
	for (auto& object : ObjectProgressSaver::MoveableObjects(*content)) // in somebody's hand, too
		RemoveTrashedName(object->Object().name);                       // it came back, whatever it had turned into
	if (isFirstVisit) VersionCheck(*defaults, loaded);

	// In the order in which they belong there: a later one may lie in an earlier one.
	auto wereHere = long(loaded.size());
	for (auto& record : defaults->m_moveableObjects) {
		auto item = std::ranges::find(m_pastTrash.m_items, record.m_objectName, &TrashItemData::m_itemName);
		if (item == m_pastTrash.m_items.end() || !item->m_relatedItem.empty()) continue;
		if (SetTrashedObjectToWorld(record, loaded, *group)) RemoveTrashedName(record.m_objectName);
	}
	m_cameHome.clear();
	for (auto object = loaded.begin() + wereHere; object < loaded.end(); object++)
		if (auto* thing = (*object)->Get<FblObject>()) m_cameHome.push_back({thing, nullptr});
}

// A costume waits for whoever wears it. In the studio, or as a monster, they may have lost it.
void FblTrashPersister::ForgetCostumesTakenOff() {
	for (auto& item : m_pastTrash.m_items)
		std::erase_if(item.m_relatedItem, [this](auto& name) {
			auto* person = m_gameController->CharacterPersister()->GetUnitDataByID(name);
			return person && !person->m_specialCostumeIndex;
		});
}

// What belongs here and is nowhere comes home like what was thrown away: a new version of the game brings it, or a
// damaged file has lost it. And who waits for a thing to be thrown away doesn't wait for one that is lost.
void FblTrashPersister::VersionCheck(const FblGamePersisterData& defaults, const Objects& loaded) {
	std::set<std::string> here;
	for (auto& object : loaded) here.insert(object->name);
	std::vector<std::string> missing;
	for (auto& record : defaults.m_moveableObjects) {
		const std::string& name = record.m_objectName;
		auto item = std::ranges::find(m_pastTrash.m_items, name, &TrashItemData::m_itemName);
		if (here.contains(name)) LogInfo("--->>" + name + " found in save game");
		else if (item == m_pastTrash.m_items.end() || !item->m_relatedItem.empty()) missing.push_back(name);
		else LogInfo("--->>" + name + " found in trash");
	}
	if (missing.empty() || !m_moveableObjects) return;

	std::set<std::string> saved = m_moveableObjects->MigrateFromOldSaveData();
	for (auto& item : m_pastTrash.m_items)
		std::erase_if(item.m_relatedItem, [&](auto& name) {
			bool isWorn = m_gameController->CharacterPersister()->GetUnitDataByID(name);
			return !isWorn && !here.contains(name) && !saved.contains(name);
		});
	for (auto& name : missing)
		if (m_moveableObjects->HasName(name)) LogInfo("--->>" + name + " is hold by character or found in other scene");
		else AddTrashedName(name);
}

bool FblTrashPersister::SetTrashedObjectToWorld(
	const GameDataModel::ObjectData& restored, Objects& parentCheck, SceneObject& gameplayGroup) {
	FblSceneObjectCreator& creator = *m_gameController->m_sceneObjectCreator;
	SceneObject* parent =
		restored.m_parent.empty() ? &gameplayGroup : creator.FindParent(restored.m_parent, parentCheck, gameplayGroup);
	if (!parent) return PlaceOnGround(restored, parentCheck);
	SceneObject* object = creator.CreateObject(restored, *parent);
	if (!object) return false;
	object->SetLocalPosition(restored.Position());
	// In a stock, or a bed, it comes after what was put there meanwhile: the first one is in use.
	bool standsAmongOthers = parent == &gameplayGroup || parent->Get<FblSurfacePart>();
	auto* thing = object->Get<FblObject>();
	if (thing && standsAmongOthers) FblLayerController::SortIn(*thing);
	else FblLayerController::AddNewObject(*object, 0, true);
	parentCheck.push_back(object);
	return true;
}

void FblTrashPersister::WaitOutside() {
	for (auto& [thing, home] : m_cameHome) {
		home = thing ? thing->Parenting().GetUnmoveColliderPart() : nullptr;
		bool isTaken = home && home->IsFblObjectChildFull(thing);
		if (isTaken && thing->Object().IsActive()) thing->Object().SetParent(m_gameController->DragLayer());
	}
}

void FblTrashPersister::SettleIn() {
	for (auto& [thing, home] : std::exchange(m_cameHome, {}))
		if (thing && home) FindRoomOn(*thing, *home);
}

// What it lay in is gone: it lies somewhere on the ground.
bool FblTrashPersister::PlaceOnGround(GameDataModel::ObjectData restored, Objects& parentCheck) {
	FblSurfacePart* ground = m_gameController->GroundSurface();
	if (!ground) return false;
	SceneObject* object = m_gameController->m_sceneObjectCreator->CreateObject(restored, ground->Object());
	if (!object) return false;
	auto* box = ground->Object().Get<BoxCollider2D>();
	Vector2 size = box ? box->size : Vector2(), middle = box ? box->offset : Vector2();
	auto* fblObject = object->Get<FblObject>();
	BoxCollider2D* bottom = fblObject ? fblObject->m_bottom.Get() : nullptr;
	float bottomHeight = bottom ? bottom->Object().LocalPosition().y : 0;
	object->SetLocalPosition(middle + Vector2{RandomFloat(-0.5f, 0.5f) * size.x, size.y / 2 - bottomHeight});
	if (auto* thing = object->Get<FblObject>()) FblLayerController::SortIn(*thing);
	parentCheck.push_back(object);
	return true;
}

COMPONENT(FblTrashPersister)

} // namespace Kestrane::Fablion
