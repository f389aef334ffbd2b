#include "engine/classes.h"
#include "engine/interface.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/scenefile.h"
#include "framework/kes_engine.h"
#include "framework/renderer_ext.h"
#include "framework/scene_starter.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/locations.h"

namespace Kestrane::Fablion {

// A person writes one file for a location, data/Locations/barn.json:
//
//	{ "children": [
//		{ "name": "TapAreaCameraMover", "BoxCollider2D": { "size": [30, 12] } }, // how far the camera goes
//		{ "name": "GameplayGroup", "children": [ ...all that stands and lies there... ] },
//		{ "name": "NavigationGroup", "children": [ ...the ways to other places... ] },
//		{ "name": "OnlyInSaves", "children": [ ...what a child may still have from an older version... ] }
//	] }
//
// The game asks for more: what lies where on the first visit, and a template for the group and for each thing that
// moves, since things leave their home. They are made from that file when the first of them is needed. Things that move
// are called by the location's three letters and their name: "barBall".

static void AddGroup(const std::string& location, SceneObject* group) {
	if (group) AddTemplate(Constants::ResourceClonedObjects + location + "/" + group->name, CopyForLater(*group));
}

// People write things down in any order. On the floor, what stands nearer comes later; what doesn't stand goes with
// what it was written after.
static void SortByFoot(SceneObject& floor) {
	std::vector<std::pair<float, SceneObject*>> sorted;
	float bottom = 0;
	for (auto& child : floor.Children()) {
		auto* object = child->Get<FblObject>();
		if (object && object->m_bottom && child->Get<FblGravityable>())
			bottom = Collider2DExtensions::WorldBottomBorder(*object->m_bottom);
		auto behind = std::ranges::find_if(sorted.rbegin(), sorted.rend(),
			[&](auto& other) { return other.first >= bottom - FblLayerController::AsHigh; });
		sorted.insert(behind.base(), {bottom, child.Get()});
	}
	for (auto& [height, child] : sorted) child->SetSiblingIndex(int(floor.ChildCount()) - 1);
}

// A slip of the pen: they would look for the screen, or be taken for the game's own.
static void LeaveOutScreenParts(SceneObject& root) {
	for (Component* part : root.GetAllBelow<Component>()) {
		if (!As<PointerHandler>(*part) && !As<ISceneController>(*part) && !As<KesEngine>(*part)) continue;
		ReportProblem(ClassName(*part) + " doesn't belong in a location", &part->Object());
		part->DestroyComponent();
	}
}

static void ReadLocationFile(const std::string& location) {
	auto text = LoadText("Locations/" + location, Missing::IsFine);
	auto root = text ? ReadObjectFile(*text, "Locations/" + location) : nullptr;
	SceneObject* group = root ? root->FindChild(Constants::GameplayGroup) : nullptr;
	if (root && !group) ReportProblem("Locations/" + location + ": there is no \"GameplayGroup\", so it stays empty");
	if (!group) return;
	LeaveOutScreenParts(*root);

	// Things that are like a template may differ from it, so they aren't made from that again, but from their own.
	for (PrefabPath* path : root->GetAllBelow<PrefabPath>()) path->DestroyComponent();

	for (FblSurface* surface : group->GetAllBelow<FblSurface>())
		for (auto& part : surface->m_unmoveCollideableData)
			if (part.m_isBottomScreenBorder && part.m_unmoveColliderPart)
				SortByFoot(part.m_unmoveColliderPart->Object());
	ObjectProgressSaver saver(location, root.get(), group, root->FindChild(Constants::MainCameraMover));
	AddTextResource(Constants::ResourceSceneData + location, ToJson(saver.GetSceneStructure(true)));

	// Things that move are taken out of the group, or they would come twice. The innermost go first.
	auto moveables = saver.ObjectsToSave();
	for (; !moveables.empty(); moveables.pop_back()) {
		SceneObject& moveable = moveables.back()->Object();
		for (FblObject* object : moveable.GetAllBelow<FblObject>())
			object->Object().name = Constants::GetSceneID(location) + object->Object().name;
		AddGroup(location, &moveable);
		moveable.Destroy();
	}
	AddGroup(location, group);
	AddGroup(location, root->FindChild(Constants::NavigationGroup));

	SceneObject* former = root->FindChild("OnlyInSaves");
	for (SceneObject* thing : former ? former->Children() : std::vector<Ref<SceneObject>>()) {
		thing->name = Constants::GetSceneID(location) + thing->name;
		AddGroup(location, thing);
	}
}

static void MakeLocationResource(const std::string& path) {
	const std::string sceneData = Constants::ResourceSceneData, templates = Constants::ResourceClonedObjects;
	if (path.starts_with(sceneData)) return ReadLocationFile(path.substr(sceneData.size()));
	if (!path.starts_with(templates)) return;
	std::string location = path.substr(templates.size(), path.rfind('/') - templates.size());
	std::string group = templates + location + "/" + Constants::GameplayGroup;
	if (path == group) ReadLocationFile(location);
	else LoadTemplate(group, Missing::IsFine); // comes with all others
}

void ServeLocationFiles() { SetResourceMaker(MakeLocationResource); }

} // namespace Kestrane::Fablion
