#include "roleplay/scene/scene_object_creator.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/unbuilt.h"
#include <unordered_map>
#include <unordered_set>

namespace Kestrane::Fablion {

static SceneObject& CreateUnbuilt(SceneObject& parent) {
	SceneObject& place = ::CreateObject("", &parent);
	place.Add<FblUnbuilt>();
	place.Add<PrefabPath>();
	return place;
}

static std::string LocationTemplate(const std::string& location, const std::string& name) {
	return Constants::ResourceClonedObjects + location + "/" + name;
}

void FblSceneObjectCreator::CreateObjects(const std::string& sceneName, FblGamePersister& gamePersister,
	SceneObject& gameContent, SceneObject* gameplayGroup, SceneObject* mainCamMover) {
	m_sceneName = sceneName;
	m_gamePersister = &gamePersister;
	m_transDataMapping.clear();
	const ObjectData* mainData = gamePersister.GetGameplayGroup();
	if (!mainData) return; // the authored content stays

	auto* box = mainCamMover ? mainCamMover->Get<BoxCollider2D>() : nullptr;
	if (Vector2 size = gamePersister.GetCamMover(); box && size.x > 0 && size.y > 0) box->size = size;

	if (SceneObject* group = Replace(gameplayGroup, Constants::GameplayGroup, gameContent)) {
		if (mainCamMover) group->SetSiblingIndex(mainCamMover->SiblingIndex() + 1);
		QueueTransformData(*group, *mainData);
		LoadChildAsset(*mainData, *group);
		gameplayGroup = group;
	} else {
		if (!gameplayGroup) gameplayGroup = &::CreateObject(Constants::GameplayGroup, &gameContent);
		gameplayGroup->Add<FblUnbuilt>();
		LoadChildAsset(*mainData, *gameplayGroup);
	}
	m_gameplayGroup = gameplayGroup;
	gamePersister.ReInitGameplayGroupObj(gameplayGroup);

	CreateMoveables(gamePersister.GetMoveableObjs(), *gameplayGroup);
	SetNameAndPositionLoadedObject(m_transDataMapping);
	Replace(gameContent.FindChild(Constants::NavigationGroup), Constants::NavigationGroup, gameContent);
}

SceneObject* FblSceneObjectCreator::Replace(
	SceneObject* old, const std::string& templateName, SceneObject& gameContent) {
	SceneObject* original = LoadTemplate(LocationTemplate(m_sceneName, templateName), Missing::IsFine);
	if (!original) return nullptr;
	SceneObject& group = Clone(*original, &gameContent);
	group.name = templateName;
	if (!old) return &group;
	group.SetLocalPosition(old->LocalPosition().XY());
	auto* sorting = old->Get<SortingGroup>();
	if (sorting && !group.Get<SortingGroup>()) group.Add<SortingGroup>().order = sorting->order;
	int index = old->SiblingIndex();
	old->Destroy();
	group.SetSiblingIndex(index);
	return &group;
}

// All are there before the first looks for its parent, which may be another of them.
std::vector<Ref<SceneObject>> FblSceneObjectCreator::CreateMoveables(
	const std::vector<ObjectData>& records, SceneObject& group, TransDataMapping* mapping) {
	std::vector<Ref<SceneObject>> loaded;
	std::vector<const ObjectData*> data;
	std::unordered_set<std::string> names;
	for (auto& record : records) {
		if (!names.insert(record.m_objectName).second) {
			LogError(m_sceneName + " was saved with a second " + record.m_objectName);
			continue;
		}
		SceneObject* object = CloneTemplate(record, group);
		bool isDamaged = object && !object->Get<FblObject>();                // its name is that of a part of the place
		bool isTakenOut = object && object->tag == Constants::UnsaveableTag; // by a newer version
		if (isDamaged || isTakenOut) {
			object->Destroy();
			continue;
		}
		if (!object) {
			if (record.m_originalScene.empty() && record.m_prefabPath.empty()) continue; // was made for one visit
			object = &CreateUnbuilt(group);
			object->Add<FblObject>();
			object->Add<SortingGroup>();
		}
		loaded.push_back(object);
		data.push_back(&record);
	}
	for (size_t i = 0; i < loaded.size(); i++) Fill(*loaded[i], *data[i], mapping);
	for (size_t i = 0; i < loaded.size(); i++) {
		SceneObject* parent = data[i]->m_parent.empty() ? nullptr : FindParent(data[i]->m_parent, loaded, group);
		if (parent) loaded[i]->SetParent(parent, Keep::Local);
	}
	// Siblings are drawn in their order, as when they are put down one by one.
	for (auto& object : loaded)
		if (auto* sorting = object->Get<SortingGroup>()) sorting->order = object->SiblingIndex();
	return loaded;
}

std::vector<Ref<SceneObject>> FblSceneObjectCreator::CreateCarried(
	std::vector<ObjectData> records, SceneObject& holder, bool withStates) {
	// An older file of the location may still have it: then it lies there.
	if (withStates) std::erase_if(records, [this](auto& record) { return IsListed(record.m_objectName); });
	TransDataMapping mapping;
	auto made = CreateMoveables(records, holder, &mapping);
	SetNameAndPositionLoadedObject(mapping);
	if (withStates) AddDataMappingToMainDataMapping(mapping);
	return made;
}

SceneObject* FblSceneObjectCreator::CreateObject(
	const ObjectData& data, SceneObject& parent, TransDataMapping* mapping) {
	SceneObject* object = CloneTemplate(data, parent);
	if (object) Fill(*object, data, mapping);
	return object;
}

SceneObject* FblSceneObjectCreator::CloneTemplate(const ObjectData& data, SceneObject& parent) const {
	const std::string& home = data.m_originalScene.empty() ? m_sceneName : data.m_originalScene;
	SceneObject* original = LoadTemplate(data.m_prefabPath.empty() ? LocationTemplate(home, data.m_objectName)
																   : Constants::ResourceObjects + data.m_prefabPath);
	return original ? &Clone(*original, &parent) : nullptr;
}

void FblSceneObjectCreator::Fill(SceneObject& object, const ObjectData& data, TransDataMapping* mapping) {
	if (auto* fblObject = object.Get<FblObject>()) fblObject->OriginalScene = data.m_originalScene;
	QueueTransformData(object, data, mapping);
	LoadChildAsset(data, object, mapping);
}

void FblSceneObjectCreator::QueueTransformData(
	SceneObject& transform, const ObjectCoreData& data, TransDataMapping* mapping) {
	transform.name = data.m_objectName;
	if (auto* origin = transform.Get<PrefabPath>()) origin->m_path = data.m_prefabPath; // for the next save
	if (auto* unbuilt = transform.Get<FblUnbuilt>()) unbuilt->m_state = data.m_saveableComponent;
	if (!data.m_originalScene.empty() && StringExt::ToLower(data.m_originalScene) != StringExt::ToLower(m_sceneName))
		LogInfo("Scene Check: " + transform.name + " original scene is " + data.m_originalScene +
			" different with current scene " + m_sceneName);
	(mapping ? *mapping : m_transDataMapping).push_back({&transform, data});
}

// Records name their parents, which come first. Siblings of one name take their records in order.
void FblSceneObjectCreator::LoadChildAsset(const ObjectData& data, SceneObject& root, TransDataMapping* mapping) {
	std::unordered_map<std::string, SceneObject*> byPath{{"", &root}};
	std::unordered_set<SceneObject*> taken;
	for (auto& record : data.m_childData) {
		auto known = byPath.find(record.m_parent);
		if (known == byPath.end()) continue; // a damaged record
		SceneObject& parent = *known->second;
		SceneObject* child = nullptr;
		for (size_t i = 0; !child && i < parent.ChildCount(); i++)
			if (parent.Child(i).name == record.m_objectName && !taken.contains(&parent.Child(i)))
				child = &parent.Child(i);
		if (!child) {
			SceneObject* original =
				record.m_prefabPath.empty() ? nullptr : LoadTemplate(Constants::ResourceObjects + record.m_prefabPath);
			bool isUnbuilt = root.Get<FblUnbuilt>();
			if (original) child = &Clone(*original, &parent);
			else if (!isUnbuilt) child = MovedFixture(record.m_objectName, root);
			if (!child) {
				child = &CreateUnbuilt(parent);
				// When the rest of it is there, it has changed since: what lies there must not stay in an empty place.
				if (!isUnbuilt) child->tag = Constants::UnsaveableTag;
			}
			child->SetParent(&parent, Keep::Local);
		}
		taken.insert(child);
		byPath[record.m_parent.empty() ? record.m_objectName : record.m_parent + "/" + record.m_objectName] = child;
		QueueTransformData(*child, record, mapping);
	}
}

// What was put into something that moves stands in its old place again, where its template has it.
SceneObject* FblSceneObjectCreator::MovedFixture(const std::string& name, const SceneObject& holder) const {
	if (!m_gameplayGroup || &holder == m_gameplayGroup) return nullptr;
	for (FblObject* object : m_gameplayGroup->GetAllBelow<FblObject>())
		if (object->Object().name == name && !ObjectProgressSaver::IsMoveable(*object)) return &object->Object();
	return nullptr;
}

SceneObject* FblSceneObjectCreator::FindParent(
	const std::string& parentPath, const std::vector<Ref<SceneObject>>& parentCheck, SceneObject& defaultParent) const {
	size_t slash = parentPath.find('/');
	std::string name = parentPath.substr(0, slash);
	SceneObject* first = defaultParent.FindChild(name);
	for (size_t i = 0; !first && i < parentCheck.size(); i++)
		if (parentCheck[i] && parentCheck[i]->name == name) first = parentCheck[i];
	if (!first || slash == std::string::npos) return first;
	SceneObject* parent = first->Find(parentPath.substr(slash));
	return parent ? parent : first;
}

// Its template knows where a thing has its picture, its foot, its handles and its drink. Saved may be that it floated,
// or what an older version had drawn.
static bool IsWhereDrawn(const SceneObject& part) {
	if (part.name.starts_with("Grip")) return true;
	if (part.tag == Constants::DrinkTextureTag) return part.Get<SpriteMask>();
	return (part.name == "Parts" || part.name == "Bottom") && part.Parent() && part.Parent()->Get<FblObject>();
}

void FblSceneObjectCreator::SetNameAndPositionLoadedObject(const TransDataMapping& mapping) const {
	for (auto& [transform, data] : mapping)
		if (transform && !IsWhereDrawn(*transform)) transform->SetLocalPosition(data.Position());
}

void FblSceneObjectCreator::SetScaleAndRotationLoadedObject() {
	for (auto& [transform, data] : m_transDataMapping) {
		if (!transform) continue;
		transform->SetLocalAngle(data.m_rotation);
		if (transform->Get<FblPlaceColliderPart>()) continue; // as large as it is now, whatever an older version had
		transform->SetLocalScale({data.Scale(), 1});
	}
}

void FblSceneObjectCreator::AddDataMappingToMainDataMapping(const TransDataMapping& mapping) {
	m_transDataMapping.insert(m_transDataMapping.end(), mapping.begin(), mapping.end());
}

bool FblSceneObjectCreator::IsListed(const std::string& name) const {
	if (!m_gamePersister) return false;
	auto& listed = m_gamePersister->GetMoveableObjs();
	return std::ranges::find(listed, name, &ObjectData::m_objectName) != listed.end();
}

void FblSceneObjectCreator::AddMoveableData(const ObjectData& data) {
	if (!IsListed(data.m_objectName)) m_gamePersister->AddMoveableData(data);
}

// The n-th component of a class on one object takes the n-th saved state of that class.
static void LoadComponents(SceneObject& transform, const GameDataModel::ObjectCoreData& data) {
	FblObject* owner = transform.GetAbove<FblObject>();
	if (!owner || !owner->IsInitialised() || transform.Get<FblUnbuilt>()) return;
	auto states = data.m_saveableComponent;
	for (auto& component : owner->ComponentSystem().ActiveCompsAt(transform)) {
		auto* saveable = dynamic_cast<IComponentSaveable*>(component.Get());
		if (!saveable) continue;
		auto found = std::ranges::find(states, component->ComponentId(), &GameDataModel::ComponentData::m_componentID);
		if (found == states.end()) continue;
		auto state = *found;
		states.erase(found);
		// A machine may have held it still when the child left. If it still does, it says so in OnStartGame.
		if (dynamic_cast<FblDraggable*>(saveable)) state.m_active |= component->IsActive();
		saveable->ComponentLoad(state);
	}
	if (!states.empty()) transform.Add<FblLeftOut>().m_state = std::move(states);
}

void FblSceneObjectCreator::ComponentsLoad() {
	for (auto& [transform, data] : std::exchange(m_transDataMapping, {}))
		if (transform && transform->name != Constants::GameplayGroup) LoadComponents(*transform, data);
}

FblSurfacePart* FblSceneObjectCreator::GetSurface(SceneObject& gameplayGroup) const {
	FblSurfacePart* nearest = nullptr;
	float distance = 0;
	for (FblSurface* surface : gameplayGroup.GetAllBelow<FblSurface>(Search::ActiveOnly))
		for (auto& data : surface->m_unmoveCollideableData) {
			auto* part = dynamic_cast<FblSurfacePart*>(data.m_unmoveColliderPart.Get());
			auto* box = part ? part->Object().Get<BoxCollider2D>() : nullptr;
			if (!box || !data.m_isBottomScreenBorder || data.m_isWaterSurface) continue;
			float x = std::fabs(box->WorldBounds().center.x);
			if (!nearest || x < distance) nearest = part, distance = x;
		}
	return nearest;
}

COMPONENT(FblLeftOut)
COMPONENT(FblSceneObjectCreator)

} // namespace Kestrane::Fablion
