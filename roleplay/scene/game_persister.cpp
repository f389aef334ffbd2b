#include "roleplay/scene/game_persister.h"
#include "engine/classes.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "framework/number_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/own_tree.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/who_carries_whom.h"
#include "roleplay/scene/locations.h"
#include "roleplay/scene/moveable_object_persister.h"
#include "roleplay/scene/unbuilt.h"
#include <queue>
#include <unordered_map>

namespace Kestrane::Fablion {

static constexpr const char* SceneDataFolderName = "SceneData/";

// ---- ObjectProgressSaver

ObjectProgressSaver::ObjectProgressSaver(std::string sceneName, SceneObject* gameContent, SceneObject* gameplayGroup,
	SceneObject* camMover, FblGamePersister* persister)
	: m_sceneName(std::move(sceneName)), m_gameContent(gameContent), m_gameplayGroup(gameplayGroup),
	  m_camMover(camMover), m_persister(persister) {}

struct Pose {
	Vector3 position, scale;
	float angle;

	static Pose Of(const SceneObject& part) { return {part.LocalPosition(), part.LocalScale(), part.LocalAngle()}; }
	void Give(SceneObject& part) const {
		part.SetLocalPosition(position);
		part.SetLocalScale(scale);
		part.SetLocalAngle(angle);
	}
	bool operator==(const Pose&) const = default;
};

struct MovingPart {
	Ref<SceneObject> part;
	Pose before, atRest;
};

// Stops at scene objects of their own.
static void AddParts(SceneObject& at, std::vector<MovingPart>& parts) {
	parts.push_back({&at, Pose::Of(at), {}});
	for (size_t i = 0; i < at.ChildCount(); i++)
		if (!at.Child(i).Get<FblObject>()) AddParts(at.Child(i), parts);
}

// Saves an object as it will be when it has settled: not in mid-flight, and not still grown from having been carried.
// It goes on from where it was, unless saving has put it elsewhere.
static void SettleAndSave(SceneObject& root, const std::function<void()>& save) {
	std::vector<MovingPart> parts;
	AddParts(root, parts);
	for (auto& moving : parts)
		for (auto& component : moving.part->Components())
			if (component->IsRunning()) component->Settle();
	for (auto& moving : parts) moving.atRest = Pose::Of(*moving.part);
	std::erase_if(parts, [](auto& moving) { return moving.before == moving.atRest; });

	save();

	for (auto& moving : parts)
		if (moving.part && Pose::Of(*moving.part) == moving.atRest) moving.before.Give(*moving.part);
}

static void SaveAtRest(SceneObject& root, const std::function<void()>& save) {
	FblObject* object = root.Get<FblObject>();
	if (object && object->IsInitialised()) object->Tweener().AtRest([&] { SettleAndSave(root, save); });
	else SettleAndSave(root, save);
}

FblGamePersisterData ObjectProgressSaver::GetSceneStructure(bool isEditorSave) {
	FblGamePersisterData data;
	if (!m_gameplayGroup) return data;
	m_isEditorSave = isEditorSave;
	data.m_sceneId = m_sceneName;
	SaveAtRest(*m_gameplayGroup, [&] {
		data.m_mainData = ObjectData(*m_gameplayGroup, "", "");
		data.m_mainData.m_saveableComponent = GetComponentDatas(*m_gameplayGroup, data.m_mainData);
		GetChildData(*m_gameplayGroup, "", true, data.m_mainData, data.m_mainData.m_childData);
	});
	if (auto* box = m_camMover ? m_camMover->Get<BoxCollider2D>() : nullptr) data.m_tapSize = box->size;
	data.m_moveableObjects = GenerateObjectDataFromList(ObjectsToSave());
	m_isEditorSave = false;
	return data;
}

std::vector<ObjectProgressSaver::ObjectData> ObjectProgressSaver::GetObjectHeldData(FblObject& obj, bool isEditorSave) {
	m_isEditorSave = isEditorSave;
	std::vector<Ref<FblObject>> objects{&obj};
	auto* holder = obj.Object().GetAbove<IPerson>();
	for (auto& below : MoveableObjects(obj.Object())) // somebody who sits on it has a record of their own
		if (below != &obj && below->Object().GetAbove<IPerson>() == holder) objects.push_back(below);
	auto records = GenerateObjectDataFromList(objects);
	if (!records.empty()) records.front().m_parent.clear();
	m_isEditorSave = false;
	return records;
}

// Some are carried about though no place takes them. Stops at scene objects of their own.
static bool CanBeCarried(const SceneObject& at) {
	if (at.Get<FblMoveCollider>() || at.Get<FblDraggable>()) return true;
	for (size_t i = 0; i < at.ChildCount(); i++)
		if (!at.Child(i).Get<FblObject>() && CanBeCarried(at.Child(i))) return true;
	return false;
}

bool ObjectProgressSaver::IsMoveable(const FblObject& object) {
	return CanBeCarried(object.Object()) || object.Object().Get<FblUnbuilt>();
}

std::vector<Ref<FblObject>> ObjectProgressSaver::MoveableObjects(const SceneObject& below) {
	std::vector<Ref<FblObject>> objects;
	for (FblObject* object : below.GetAllBelow<FblObject>())
		if (IsMoveable(*object)) objects.push_back(object);
	return objects;
}

// What found no place lies in the front group, what a prop holds right now in the drag layer: both come back as
// children of the gameplay group.
std::array<SceneObject*, 3> ObjectProgressSaver::Roots() const {
	FblGameController* game = m_persister ? m_persister->GameController() : nullptr;
	return {m_gameplayGroup.Get(), m_gameContent ? m_gameContent->FindChild("FrontGroup") : nullptr,
		game ? game->DragLayer() : nullptr};
}

// All but characters and what they hold: those are saved with the characters.
std::vector<Ref<FblObject>> ObjectProgressSaver::ObjectsToSave() const {
	FblGameController* game = m_persister ? m_persister->GameController() : nullptr;
	auto thrownAway = game ? game->GetDestructionController().ThrownAway() : std::vector<FblObject*>();
	std::vector<Ref<FblObject>> objects;
	for (SceneObject* root : Roots()) {
		if (!root) continue;
		SceneObject* held = nullptr; // by a character
		for (auto& moveable : MoveableObjects(*root)) {
			SceneObject& object = moveable->Object();
			if (object.tag == Constants::UnsaveableTag || object.Get<IPerson>()) continue;
			if (std::ranges::find(thrownAway, moveable.Get()) != thrownAway.end()) continue;
			if (held && object.IsBelow(*held)) {
				LogInfo("xxx=>" + object.name + " is part also of character");
				continue;
			}
			held = IsPartOfCharacter(object) ? &object : nullptr;
			if (held) LogInfo("=>" + object.name + " is part of character");
			else objects.push_back(moveable);
		}
	}
	return objects;
}

bool ObjectProgressSaver::IsPartOfCharacter(SceneObject& object) const {
	if (object.Get<IPerson>()) return true;
	FblObject* held = object.Get<FblObject>();
	if (held && object.Get<FblUnbuilt>()) return object.GetAbove<IPerson>();
	auto* place = held && object.Parent() ? object.Parent()->Get<FblPlaceColliderPart>() : nullptr;
	if (!place || !place->OwnerObject() || !place->OwnerObject()->Object().Get<IPerson>()) return false;
	LogInfo("=>" + object.name + " Collide with " + place->Object().name);
	return true;
}

// What a component does when it is saved may throw away objects that were saved before it.
std::vector<ObjectProgressSaver::ObjectData> ObjectProgressSaver::GenerateObjectDataFromList(
	const std::vector<Ref<FblObject>>& objects) {
	std::vector<ObjectData> records;
	std::vector<Ref<FblObject>> saved;
	for (auto& object : objects) {
		if (!object || object->Trashed) continue;
		SaveAtRest(object->Object(), [&] { records.push_back(GenerateObjectData(*object)); });
		saved.push_back(object);
	}
	for (size_t i = records.size(); i-- > 0;)
		if (!saved[i] || saved[i]->Trashed) records.erase(records.begin() + long(i));
	return records;
}

ObjectProgressSaver::ObjectData ObjectProgressSaver::GenerateObjectData(FblObject& object) {
	SceneObject& root = object.Object();
	SceneObject *lastParent = root.Parent(), *parent = lastParent;
	bool staysThere = root.Get<FblUnbuilt>();
	for (SceneObject* at = lastParent; at && !staysThere; at = at->Parent()) {
		auto* holder = at->Get<FblObject>();
		if (at->tag == Constants::UnsaveableTag) parent = at->Parent(); // that one won't be there
		else staysThere = holder && IsMoveable(*holder);
	}
	ObjectData record(root, GetParentPath(parent), GetPrefabPath(root));
	record.m_objectName = EditorName(root);
	record.m_originalScene = m_isEditorSave ? m_sceneName : object.OriginalScene;
	if (SceneObject* parts = root.FindChild("Parts"))
		record.m_partsData = std::make_shared<ObjectChildData>(*parts, "", "");
	record.m_saveableComponent = GetComponentDatas(root, record); // may change its record and that of its parts
	if (record.m_parent.empty() && m_gameplayGroup) parent = m_gameplayGroup;
	if (parent != lastParent) {
		Vector2 at = parent->PointToLocal(lastParent->PointToWorld(record.Position()));
		record.m_position = {FloatExt::ToDouble(at.x, 3), FloatExt::ToDouble(at.y, 3)};
	}
	if (!m_isEditorSave) NoteHome(object);
	GetChildData(root, "", false, record, record.m_childData);
	record.m_partsData = nullptr;
	return record;
}

// Flat: parents before children, each with the names of those above it.
void ObjectProgressSaver::GetChildData(SceneObject& root, const std::string& path, bool isBelowGroup,
	ObjectData& ownerData, std::vector<ObjectChildData>& result) {
	for (auto& child : root.Children()) {
		bool isUnsaveable = child && child->tag == Constants::UnsaveableTag;
		if (!child || (isUnsaveable && !child->Get<FblUnbuilt>()) || IsPartOfCharacter(*child)) continue;
		FblObject* object = child->Get<FblObject>();
		if (object && IsMoveable(*object)) continue; // has a record of its own
		auto save = [&] {
			ObjectData own(*child, path, GetPrefabPath(*child));
			if (object && !isBelowGroup) own.m_objectName = EditorName(*child);
			if (object) own.m_originalScene = ownerData.m_originalScene;
			std::string inside = path.empty() ? own.m_objectName : path + "/" + own.m_objectName;

			ObjectData& owner = object ? own : ownerData; // whose record its components may change
			auto components = GetComponentDatas(*child, owner);
			bool isParts = path.empty() && child->name == "Parts" && ownerData.m_partsData;
			ObjectChildData& record = result.emplace_back();
			GameDataModel::ObjectCoreData& core = record;
			core = own;
			if (isParts) core = *ownerData.m_partsData;
			record.m_saveableComponent = std::move(components);
			GetChildData(*child, inside, isBelowGroup, owner, result);
		};
		size_t before = result.size();
		if (object) SaveAtRest(*child, save);
		else save(); // at rest with what it belongs to
		bool isEmpty = result.size() == before + 1 && result.back().m_saveableComponent.empty();
		if (isUnsaveable && isEmpty && !child->GetBelow<FblObject>()) result.pop_back();
	}
}

std::vector<GameDataModel::ComponentData> ObjectProgressSaver::GetComponentDatas(
	SceneObject& object, ObjectData& ownerData) {
	std::vector<GameDataModel::ComponentData> datas;
	if (auto* unbuilt = object.Get<FblUnbuilt>()) return unbuilt->m_state;
	FblObject* owner = object.GetAbove<FblObject>();
	if (!owner || !owner->IsInitialised()) return datas;
	for (auto& component : owner->ComponentSystem().ActiveCompsAt(object)) {
		auto* saveable = dynamic_cast<IComponentSaveable*>(component.Get());
		if (!saveable) continue;
		int isActive = component->IsActive();
		std::string id = component->ComponentId();
		datas.push_back({id, isActive, saveable->ComponentSave(*m_persister->Serializer(), ownerData, m_isEditorSave)});
	}
	if (auto* leftOut = object.Get<FblLeftOut>())
		datas.insert(datas.end(), leftOut->m_state.begin(), leftOut->m_state.end());
	return datas;
}

// For what lies in something that moves on its own: the names from that down to the parent, "Cart/Parts/Tray".
// Otherwise those from the gameplay group down, "Room/Shelf/".
std::string ObjectProgressSaver::GetParentPath(SceneObject* parent) const {
	auto next = [](SceneObject* from) { return from ? from->GetAbove<FblObject>() : nullptr; };
	FblObject* above = next(parent);
	while (above && !IsMoveable(*above)) above = next(above->Object().Parent());

	if (above) {
		std::string path;
		for (SceneObject* at = parent;; at = at->Parent()) {
			path = (at->Get<FblObject>() ? EditorName(*at) : at->name) + (path.empty() ? "" : "/") + path;
			if (at == &above->Object()) return path;
		}
	}
	std::string path;
	if (!parent || !m_gameplayGroup || !parent->IsBelow(*m_gameplayGroup)) return path;
	for (SceneObject* at = parent; at != m_gameplayGroup; at = at->Parent()) path = at->name + "/" + path;
	return path;
}

std::optional<std::string> ObjectProgressSaver::PathInLocation(const SceneObject& object) const {
	for (SceneObject* root : Roots())
		if (root && object.IsBelow(*root)) return GetParentPath(object.Parent());
	return std::nullopt;
}

std::string ObjectProgressSaver::GetPrefabPath(const SceneObject& object) const {
	auto* path = object.Get<PrefabPath>();
	return path ? path->m_path : "";
}

// Who lives away from home is on the list of moved objects.
void ObjectProgressSaver::NoteHome(const FblObject& object) {
	FblMoveableObjectPersister* moved = m_persister ? m_persister->MoveableObjects() : nullptr;
	if (!moved || object.OriginalScene.empty()) return;
	if (object.OriginalScene == m_sceneName) moved->Remove(object);
	else moved->Add(object);
}

std::string ObjectProgressSaver::EditorName(const SceneObject& object) const {
	return m_isEditorSave ? Constants::GetSceneID(m_sceneName) + object.name : object.name;
}

// ---- FblGamePersister

void FblGamePersister::StartPersister(GamePersisters& host) {
	m_moveableObjects = host.GetPersister<FblMoveableObjectPersister>();
}

void FblGamePersister::SetScene(
	const std::string& id, SceneObject* gameContent, SceneObject* gameplayGroup, SceneObject* camMover) {
	m_sceneName = id;
	m_objectProgressSaver =
		std::make_unique<Fablion::ObjectProgressSaver>(id, gameContent, gameplayGroup, camMover, this);
}

void FblGamePersister::SetGamecontroller(FblGameController* controller) { m_gameController = controller; }
FblGameController* FblGamePersister::GameController() const { return m_gameController; }
FblMoveableObjectPersister* FblGamePersister::MoveableObjects() const { return m_moveableObjects; }

std::string FblGamePersister::Path(const std::string& location) { return SceneDataFolderName + location + ".json"; }

std::optional<FblGamePersisterData> FblGamePersister::LoadSaved(
	IDataSerializer& serializer, const std::string& location) {
	auto data = serializer.Load<FblGamePersisterData>(Path(location));
	bool isOfHere = data && (data->m_sceneId.empty() || data->m_sceneId == location);
	if (!data || (isOfHere && data->HasMainData())) return data;
	SetFileAside(Path(location));
	return std::nullopt;
}

std::optional<FblGamePersisterData> FblGamePersister::LoadDefaultSceneData(
	IDataSerializer& serializer, const std::string& location) {
	auto text = LoadText(Constants::ResourceSceneData + location, Missing::IsFine);
	return text ? serializer.LoadJsonText<FblGamePersisterData>(*text) : std::nullopt;
}

static void TakePlace(GameDataModel::ObjectCoreData& saved, const GameDataModel::ObjectCoreData& now) {
	saved.m_parent = now.m_parent;
	saved.m_position = now.m_position, saved.m_scale = now.m_scale, saved.m_rotation = now.m_rotation;
}

// With all its parts that there still are. Siblings of one name take their places in order.
static void StandFast(GameDataModel::ObjectData& saved, const GameDataModel::ObjectData& now) {
	TakePlace(saved, now);
	std::unordered_map<std::string, std::queue<const GameDataModel::ObjectChildData*>> places;
	for (auto& part : now.m_childData) places[part.m_parent + "/" + part.m_objectName].push(&part);
	for (auto& part : saved.m_childData) {
		auto& place = places[part.m_parent + "/" + part.m_objectName];
		if (place.empty()) continue;
		TakePlace(part, *place.front());
		place.pop();
	}
}

// What nobody can carry is where this version has it. All else is where it was left: toys, what was made while playing,
// and the place of a table that is gone, for what lies there.
static void StandFast(FblGamePersisterData& saved, const FblGamePersisterData& now) {
	saved.m_tapSize = now.m_tapSize;
	StandFast(saved.m_mainData, now.m_mainData);
	for (auto& record : saved.m_moveableObjects) {
		auto isDrag = [](auto& component) { return component.m_componentID == "FblDraggable"; };
		if (std::ranges::any_of(record.m_saveableComponent, isDrag)) continue;
		auto known =
			std::ranges::find(now.m_moveableObjects, record.m_objectName, &GameDataModel::ObjectData::m_objectName);
		if (known != now.m_moveableObjects.end()) StandFast(record, *known);
	}
}

// On a day on which this file couldn't be read, some came home from here, others went away: they would be there twice.
static void LeaveOutWhoLeft(std::vector<GameDataModel::ObjectData>& records, const std::string& here,
	FblMoveableObjectPersister& moved, IDataSerializer& serializer) {
	auto cameHome = [&](auto& record) {
		const std::string home = StringExt::ToLower(record.m_originalScene);
		if (home.empty() || home == here || moved.HasName(record.m_objectName)) return false;
		auto saved = FblGamePersister::LoadSaved(serializer, home);
		auto isIt = [&](auto& other) { return other.m_objectName == record.m_objectName; };
		return saved && std::ranges::any_of(saved->m_moveableObjects, isIt);
	};
	auto wentAway = [&](auto& record) {
		return StringExt::ToLower(record.m_originalScene) == here && moved.HasName(record.m_objectName);
	};
	std::erase_if(records, cameHome);
	if (std::ranges::any_of(records, wentAway)) moved.MigrateFromOldSaveData(); // the list may be older than the file
	std::erase_if(records, wentAway);
}

bool FblGamePersister::LoadProgress(bool) {
	m_data = LoadSaved(*m_serializer, m_sceneName);
	if (m_data && m_moveableObjects)
		LeaveOutWhoLeft(m_data->m_moveableObjects, m_sceneName, *m_moveableObjects, *m_serializer);
	auto now = m_data ? LoadDefaultSceneData(*m_serializer, m_sceneName) : std::nullopt;
	if (now) StandFast(*m_data, *now);
	LogInfo(std::string("load progess result  = ") + (m_data ? "True" : "False"));
	return m_data.has_value();
}

void FblGamePersister::LoadDefault(bool copyToProgressData) {
	LogInfo("scene data : " + m_sceneName + " doesnt exist, copy from resources!");
	m_data = LoadDefaultSceneData(*m_serializer, m_sceneName);
	if (!m_data) return LogInfo("resource scene data : " + m_sceneName + " doesnt exist!");
	std::erase_if(m_data->m_moveableObjects, [this](auto& record) { // the file is new, but they live elsewhere
		return m_moveableObjects && m_moveableObjects->HasName(record.m_objectName);
	});
	if (copyToProgressData) m_serializer->Save(*m_data, Path(m_sceneName));
}

// A scene that is gone leaves the file as it is. A location that isn't there yet gets one for what was brought along.
void FblGamePersister::Save(IDataSerializer& serializer) {
	if (m_sceneName.empty() || !m_objectProgressSaver) return;
	auto data = m_objectProgressSaver->GetSceneStructure(false);
	if (!data.HasMainData() || (!m_data && data.m_moveableObjects.empty())) return;
	m_data = std::move(data);
	serializer.Save(*m_data, Path(m_sceneName));
}

void FblGamePersister::FlushSaveData() {
	m_data.reset();
	m_serializer->DeleteAllIn(SceneDataFolderName);
}

const std::vector<GameDataModel::ObjectData>& FblGamePersister::GetMoveableObjs() const {
	static const std::vector<GameDataModel::ObjectData> none;
	return m_data ? m_data->m_moveableObjects : none;
}

void FblGamePersister::ReInitGameplayGroupObj(SceneObject* group) {
	if (m_objectProgressSaver) m_objectProgressSaver->ReInitGameplayGroupObj(group);
}

COMPONENT(FblGamePersister)

} // namespace Kestrane::Fablion
